/*
 * Keeps callbacks in a queue until the next delivery, then runs them in the order they came.
 */
#include <utility>
#include <vector>

#include "platform/scene/Event.h"
#include "platform/scene/Frame.h"
#include "platform/scene/FrameStepsInternal.h"
#include "platform/services/phone/LaterInternal.h"

namespace platform {

namespace {

std::vector<std::function<void()>> waiting;

}  // namespace

// Empties the queue before running it, so an answer that queues another one leaves it for the next
// delivery.
void deliverServiceAnswers() {
  for (auto& answer : std::exchange(waiting, {})) detail::guarded("the answer of a service", answer);
}

void inNextFrame(std::function<void()> answer) { waiting.push_back(std::move(answer)); }

}  // namespace platform
