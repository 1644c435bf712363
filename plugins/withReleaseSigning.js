const { withAppBuildGradle } = require('expo/config-plugins');

// Gradle reads the settings from the environment, so no password is written into the project.
const RELEASE_SIGNING = `
// Release signing, added by plugins/withReleaseSigning.js
def missingSigningSettings = [
    'ANDROID_KEYSTORE',
    'ANDROID_KEYSTORE_PASSWORD',
    'ANDROID_KEY_ALIAS',
    'ANDROID_KEY_PASSWORD',
].findAll { !System.getenv(it) }

android.buildTypes.release.signingConfig = missingSigningSettings ? null : android.signingConfigs.create('release') {
    it.storeFile = rootDir.parentFile.toPath().resolve(System.getenv('ANDROID_KEYSTORE')).toFile()
    it.storePassword = System.getenv('ANDROID_KEYSTORE_PASSWORD')
    it.keyAlias = System.getenv('ANDROID_KEY_ALIAS')
    it.keyPassword = System.getenv('ANDROID_KEY_PASSWORD')
}

def releaseTasks = ['packageRelease', 'packageReleaseBundle'].collect { project.path + ':' + it }
gradle.taskGraph.whenReady { graph ->
    if (missingSigningSettings && releaseTasks.any { graph.hasTask(it) }) {
        throw new GradleException('A release needs its own key. Set ' + missingSigningSettings.join(', ') + '.')
    }
}
`;

/**
 * Signs releases with the publisher's key, and fails a release build without one. The template signs
 * them with its public debug key, with which anybody's package would pass as an update.
 */
module.exports = (config) =>
  withAppBuildGradle(config, (project) => {
    const gradle = project.modResults;
    if (!gradle.contents.includes(RELEASE_SIGNING)) gradle.contents += RELEASE_SIGNING;
    return project;
  });
