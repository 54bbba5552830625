#include "platform/sound/Listener.h"

namespace platform {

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
