// What texts cost. A label that stays as it is costs nothing: its layout is kept.
#include "platform/text/Text.h"
#include "Aims.h"

using namespace platform;

namespace {

const char* const labels[] = {
    "Reach <b><#FFFFFF>Kanpur Central</color></b><br>in<b> <#FFFFFF>12 minutes</color>",
    "<b>120</b> <sub>kmph</sub>",
    "Passengers <b>Waiting</b>",
    "Trip must end at <b>Bengaluru</b>, with 4 stops",
    "अगला स्टेशन कानपुर सेंट्रल है।",
};

void layOutHundred(float size) {
  TextStyle style;
  style.size = size;
  for (int i = 0; i < 100; ++i)
    benchmark::DoNotOptimize(layOut(labels[i % std::size(labels)], style, {300, 100}, 1.5f));
}

// 100 labels that all change in one frame.
void changedLabels(benchmark::State& state) {
  aimAt(state, 2);
  for (auto _ : state) layOutHundred(20);
}
BENCHMARK(changedLabels);

// The same in a size that was not on the screen before, so that all letters are drawn first.
void labelsOfNewSize(benchmark::State& state) {
  aimAt(state, 8);
  float size = 16;
  for (auto _ : state) layOutHundred(size += 0.25f);
}
BENCHMARK(labelsOfNewSize)->Iterations(40);

}  // namespace
