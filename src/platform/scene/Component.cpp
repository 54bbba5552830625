/*
 * Hands a component's requests on: memory to the pool, enabling and destruction to Lifecycle, and
 * calls by name to the operation found in its type's description.
 */
#include "platform/scene/Component.h"

#include "platform/basics/PoolAllocator.h"
#include "platform/scene/Lifecycle.h"

namespace platform {

Component::~Component() = default;

void* Component::operator new(std::size_t size) { return poolAllocate(size); }
// As the destructor is virtual, the size is that of the actual derived class, matching the one
// allocated.
void Component::operator delete(void* memory, std::size_t size) { poolFree(memory, size); }

void Component::setEnabled(bool on) {
  enabled_ = on;
  // Before it has an object, only the flag is stored.
  if (object_) Lifecycle::refresh(*this);
}

void Component::destroy() { Lifecycle::endLater(Ref<Component>(this)); }
void Component::destroyNow() { Lifecycle::end(*this); }

void Component::call(std::string_view name, const List<Argument>& arguments) {
  const Operation* operation = type().operation(name);
  if (!operation) throw Error(type().name + " has no operation " + std::string(name));
  if (operation->parameters != arguments.count())
    throw Error(type().name + "::" + operation->name + " takes " + text(operation->parameters) + " values, not " +
                text(arguments.count()));
  operation->call(*this, arguments);
}

}  // namespace platform
