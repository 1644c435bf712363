/** The update manifest: a version newer than any build, of which no package exists. */
export function handleUpdates(url: URL): Response {
  return Response.json({
    latestVersionCode: 990,
    versionName: '9.9',
    minSupportedVersionCode: 1,
    apkUrl: `${url.origin}/outside/updates/vondrel-9.9.apk`,
    changelog: 'Quicker lists, and a calmer home screen.',
  });
}
