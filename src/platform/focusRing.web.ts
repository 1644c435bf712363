import './focusRing.web.css';
