const { transformSync } = require('@babel/core');

const MAY_HOLD_REACT_CODE = /\buse[A-Z]|<[A-Z]|<>/;

/** What the build's own React Compiler fails on in a file. */
function compileErrors(code, filename) {
  const errors = [];
  const logEvent = (_, event) => {
    if (event.kind === 'CompileError' || event.kind === 'PipelineError') errors.push(event);
  };
  transformSync(code, {
    filename,
    babelrc: false,
    configFile: false,
    code: false,
    parserOpts: { plugins: filename.endsWith('x') ? ['typescript', 'jsx'] : ['typescript'] },
    plugins: [['babel-plugin-react-compiler', { panicThreshold: 'none', logger: { logEvent } }]],
  });
  return errors;
}

/** The compiler silently leaves a function that it cannot handle unoptimised; this rule reports it. */
module.exports = {
  meta: { type: 'problem', schema: [] },
  create({ sourceCode, filename, report }) {
    const optedOutLines = new Set();
    return {
      'ExpressionStatement[directive="use no memo"]'({ parent }) {
        optedOutLines.add(parent.parent?.loc.start.line ?? 'file');
      },
      'Program:exit'() {
        if (optedOutLines.has('file') || !MAY_HOLD_REACT_CODE.test(sourceCode.text)) return;
        for (const { fnLoc, detail, data } of compileErrors(sourceCode.text, filename)) {
          if (optedOutLines.has(fnLoc.start.line)) continue;
          report({
            loc: (detail?.primaryLocation?.() ?? fnLoc).start ?? fnLoc.start,
            message: `The React Compiler skips this function: ${detail?.reason ?? data}`,
          });
        }
      },
    };
  },
};
