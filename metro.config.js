const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Transformed files hold the settings, and the cache of them is shared by all builds on a machine.
config.cacheVersion = JSON.stringify(getConfig(__dirname).exp);

module.exports = config;
