const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');

const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const RULES = 'data_extraction_rules';
const exclusions = ['root', 'file', 'database', 'sharedpref']
  .map((domain) => `    <exclude domain="${domain}" path="." />\n`)
  .join('');
const XML = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
  <cloud-backup>
${exclusions}  </cloud-backup>
  <device-transfer>
${exclusions}  </device-transfer>
</data-extraction-rules>
`;

/** Since Android 12, `allowBackup: false` no longer keeps data from being copied to a new phone. */
module.exports = (config) => {
  config = withAndroidManifest(config, (project) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(project.modResults);
    application.$['android:dataExtractionRules'] = `@xml/${RULES}`;
    return project;
  });
  return withDangerousMod(config, [
    'android',
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, `${RULES}.xml`), XML);
      return project;
    },
  ]);
};
