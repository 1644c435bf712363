const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Transformed files hold the settings, and the cache of them is shared by all builds on a machine.
// `_internal` holds only the paths of this checkout.
config.cacheVersion = JSON.stringify({ ...getConfig(__dirname).exp, _internal: undefined });

// See there for the reason.
const freeze = { type: 'sourceFile', filePath: `${__dirname}/src/platform/Freeze.tsx` };
config.resolver.resolveRequest = (context, name, platform) =>
  name === 'react-freeze' ? freeze : context.resolveRequest(context, name, platform);

module.exports = config;
