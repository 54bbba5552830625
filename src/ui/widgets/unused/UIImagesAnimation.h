// An image that fades in while stripes flicker over it, like a screen finding its signal. The game does not use it.
#pragma once

#include "platform/interface/Effects.h"
#include "platform/interface/Image.h"

class UIImagesAnimation : public Component {
 public:
  Ref<Image> thisImage, sampleImage;  // stripes are copies of the second
  float maxSampleHeight = 0, maxSampleWidth = 0;
  List<Ref<Image>> images;       // the stripes that are still to flash
  float duration_delay = 0.05f;  // seconds that a stripe shows
  Ref<Shine> shiny;

  void InitialSetup() { thisImage->color.a = 0; }
  void Init();  // covers the image with hidden stripes
  Sequence AnimRoutine();
  Sequence AlphaRoutine();

  DESCRIBED(UIImagesAnimation)

 protected:
  void onFrame() override;
};
