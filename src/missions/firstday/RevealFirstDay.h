// The curtain that opens on the first drive, and the title that shows meanwhile.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Rectangle.h"

class RevealFirstDay : public Component {
 public:
  Ref<CanvasGroup> revealScreen, showLogo;
  Ref<Rectangle> topScreeen, bottomScreeen;  // the halves of the curtain

  void Init();         // closes it
  void StartReveal();  // open after 5 s; the title has gone after 10 s

  DESCRIBED(RevealFirstDay)
};
