/*
 * Keeps the enabled listeners in the order in which they were enabled. hearing() takes the last,
 * so disabling that one gives the hearing back to the one enabled before it.
 */
#include "platform/sound/Listener.h"

#include "platform/sound/AlwaysAudible.h"

namespace platform {

DESCRIPTION(AlwaysAudible, Component)
DESCRIPTION(Listener, Component)

namespace {

List<Ref<Listener>>& switchedOn() {
  static List<Ref<Listener>> listeners;
  return listeners;
}

}  // namespace

Ref<Listener> Listener::hearing() { return switchedOn().empty() ? nullptr : switchedOn().back(); }

void Listener::onEnabled() { switchedOn().add(this); }
void Listener::onDisabled() { switchedOn().remove(this); }

}  // namespace platform
