module.exports = require('./withOwnBackend')(require('./environment'), 'BACKEND_URL');
