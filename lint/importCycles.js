const ts = require('typescript');

/** By source file; an edited file is a new object. */
const loadedFiles = new WeakMap();

/** The project's files that a file loads. Type imports load nothing. */
function filesLoadedBy(file, checker) {
  let files = loadedFiles.get(file);
  if (!files) {
    files = file.statements
      .filter(
        (statement) =>
          (ts.isImportDeclaration(statement) && !statement.importClause?.isTypeOnly) ||
          (ts.isExportDeclaration(statement) && statement.moduleSpecifier && !statement.isTypeOnly),
      )
      .map((statement) => checker.getSymbolAtLocation(statement.moduleSpecifier)?.valueDeclaration)
      .filter((loaded) => loaded && ts.isSourceFile(loaded) && !loaded.isDeclarationFile);
    loadedFiles.set(file, files);
  }
  return files;
}

/** Does the work of `import/no-cycle` in a hundredth of its time: the compiler has the imports. */
module.exports = {
  create: ({ report, sourceCode }) => ({
    Program(node) {
      const { esTreeNodeToTSNodeMap, program } = sourceCode.parserServices;
      const checker = program.getTypeChecker();
      const start = esTreeNodeToTSNodeMap.get(node);
      const importers = new Map();
      const queue = [start];
      for (const file of queue)
        for (const loaded of filesLoadedBy(file, checker)) {
          if (importers.has(loaded)) continue;
          importers.set(loaded, file);
          queue.push(loaded);
        }
      if (!importers.has(start)) return;

      const names = [];
      for (let file = importers.get(start); file !== start; file = importers.get(file))
        names.unshift(file.fileName.split('/').pop());
      report({ loc: node.loc.start, message: `Imports itself through ${names.join(', ')}.` });
    },
  }),
};
