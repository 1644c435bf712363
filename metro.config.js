const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Transformed files hold the settings, and the cache of them is shared by all builds on a machine.
// `_internal` holds only the paths of this checkout.
config.cacheVersion = JSON.stringify({ ...getConfig(__dirname).exp, _internal: undefined });

module.exports = config;
