// The menu in two words: its screens, and what lies over them on every screen.
#pragma once

class CommonPop;
class UIManager;

UIManager& menu();     // opens and closes screens
CommonPop& overlay();  // top bar, dialogs and home button; in a trip too
