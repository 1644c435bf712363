// Runs before each command of package.json: an older Node would end with an error that names no reason.
const needed = process.env.npm_package_engines_node.replace('>=', '');
if (process.versions.node.localeCompare(needed, 'en', { numeric: true }) < 0) {
  console.error(`Vondrel needs Node ${needed} or newer, but this is ${process.versions.node}.`);
  process.exit(1);
}
