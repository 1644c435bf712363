const isSize = ({ type, property, expression, left }) =>
  type === 'MemberExpression'
    ? /^(length|size)$/.test(property.name)
    : Boolean(expression ?? left) && isSize(expression ?? left);

/** Whether the value only says if there are any, or is compared with the size of another list. */
function isNoCount(node) {
  const { parent } = node;
  switch (parent.type) {
    case 'UnaryExpression':
    case 'IfStatement':
      return true;
    case 'ConditionalExpression':
      return parent.test === node || isNoCount(parent);
    case 'LogicalExpression':
      return (parent.operator === '&&' && parent.left === node) || isNoCount(parent);
    case 'BinaryExpression': {
      const other = parent.left === node ? parent.right : parent.left;
      return /^[<>=!]/.test(parent.operator) && (other.value === 0 || isSize(other));
    }
    case 'ChainExpression':
      return isNoCount(parent);
    case 'CallExpression':
      return parent.callee.name === 'Boolean';
    default:
      return false;
  }
}

/** Reports the size of a list of episode keys used as a number of episodes. */
module.exports = {
  create: ({ report, sourceCode }) => ({
    'MemberExpression[property.name=/^(length|size)$/]'(node) {
      const { program, getTypeAtLocation } = sourceCode.parserServices;
      const checker = program.getTypeChecker();
      const type = checker.getNonNullableType(getTypeAtLocation(node.object));
      const [element] = type.target ? checker.getTypeArguments(type) : [];
      const areKeys =
        element?.aliasSymbol?.name === 'EpisodeKey' ||
        // The columns hold plain texts.
        /watch(ed)?_episodes(\)|!| \?\? \[\])*$/.test(sourceCode.getText(node.object));
      if (areKeys && !isNoCount(node))
        report({ node, message: 'Specials are no progress: use countWatched.' });
    },
  }),
};
