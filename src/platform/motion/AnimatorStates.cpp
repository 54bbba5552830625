/*
 * Turns the text of a state machine into an AnimatorStates whose states refer to each other by
 * index. Reader::read() takes the clip files and parameters first, then adds the states by name
 * alone, and fills them in a second pass that resolves names against what is already there. A name
 * that can't be resolved is reported at its node. Condition::holds() interprets the comparison
 * characters that readCondition() writes.
 */
#include "platform/motion/AnimatorStates.h"

namespace platform {

namespace {

// A state as authored, before its names are resolved.
struct WrittenState {
  std::string name, clip, when, next, speedBy;
  List<std::string> from;
  bool repeats = true;
  float fade = 0.2f, speed = 1;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(WrittenState, name, clip, when, next, speedBy, from, repeats, fade, speed)

class Reader {
 public:
  Reader(AnimatorStates& to, const AssetNode& content) : to_(to), content_(content) {}

  void read() {
    AssetNode clips = content_["clips"], parameters = content_["parameters"];
    // "clips" and "parameters" may both be left out; a state that names a clip or a parameter then
    // fails.
    if (!clips.isNull()) valueType<List<Asset<Clips>>>().read(&clips_, clips);
    for (std::size_t i = 0; !parameters.isNull() && i < parameters.size(); ++i)
      to_.parameters.add({std::string(parameters.keyAt(i)), parameters.item(i).measure()});
    AssetNode states = content_["states"];
    if (states.size() == 0) states.fail("at least one state");
    // Every state has its place and name before any is read, so that "next" and "from" can point
    // to a state further down.
    for (std::size_t i = 0; i < states.size(); ++i) to_.states.add({states.item(i)["name"].text()});
    for (std::size_t i = 0; i < states.size(); ++i) readState(to_.states[static_cast<int>(i)], states.item(i));
  }

 private:
  void readState(AnimatorStates::State& state, const AssetNode& node) {
    WrittenState written;
    WrittenState::staticType().readFields(&written, node);
    if (!written.clip.empty()) state.clip = clip(written.clip, node["clip"]);
    if (!written.next.empty()) state.next = stateNamed(written.next, node["next"]);
    if (!written.speedBy.empty()) state.speedBy = parameterNamed(written.speedBy, node["speedBy"]);
    for (const std::string& from : written.from) state.from.add(stateNamed(from, node["from"]));
    // A clip with a successor has to come to its end, so "next" overrides "repeats".
    state.repeats = written.repeats && written.next.empty();
    state.fade = written.fade;
    state.speed = written.speed;
    if (written.when.empty()) return;
    // "greets and state < 2" becomes "greets&state < 2" and then two conditions.
    for (const std::string& condition : split(replaced(written.when, " and ", "&"), '&'))
      state.when.add(readCondition(trimmed(condition), node["when"]));
  }

  std::shared_ptr<const Clip> clip(const std::string& name, const AssetNode& node) const {
    // If several files have the clip, the first one listed in "clips" wins.
    for (const Asset<Clips>& clips : clips_)
      if (auto found = clips->find(name)) return found;
    node.failWith("no file in \"clips\" has a clip " + name);
  }

  int stateNamed(const std::string& name, const AssetNode& node) const {
    // Of two states with the same name, the first is found.
    for (int i = 0; i < to_.states.count(); ++i)
      if (to_.states[i].name == name) return i;
    node.failWith("there is no state " + name);
  }

  int parameterNamed(const std::string& name, const AssetNode& node) const {
    int i = to_.parameter(name);
    if (i < 0) node.failWith("there is no parameter " + name);
    return i;
  }

  // "state = 3", "pace > 0.5", "greets", "not greets"
  AnimatorStates::Condition readCondition(const std::string& text, const AssetNode& node) const {
    std::vector<std::string> words = split(text, ' ');
    // A bare name holds for every value but 0, and with "not" for 0 alone.
    if (words.size() == 1) return {parameterNamed(words[0], node), '!', 0};
    if (words.size() == 2 && words[0] == "not") return {parameterNamed(words[1], node), '=', 0};
    double with = 0;
    // The size is tested as well because find() would also accept "<>", a substring of the
    // operators. The count comes first, since the later tests read the second and third word.
    if (words.size() != 3 || words[1].size() != 1 || std::string("=<>").find(words[1]) == std::string::npos ||
        !readNumber(words[2], with))
      node.fail("a condition like \"state = 3\", \"pace > 0.5\", \"greets\" or \"not greets\"");
    return {parameterNamed(words[0], node), words[1][0], static_cast<float>(with)};
  }

  AnimatorStates& to_;
  AssetNode content_;
  List<Asset<Clips>> clips_;
};

}  // namespace

bool AnimatorStates::Condition::holds(float value) const {
  switch (compares) {
    case '=':
      // Compares exactly, which suits whole numbers such as a state's.
      return value == with;
    case '<':
      return value < with;
    case '>':
      return value > with;
    default:
      return value != with;
  }
}

int AnimatorStates::parameter(std::string_view name) const {
  for (int i = 0; i < parameters.count(); ++i)
    if (parameters[i].name == name) return i;
  return -1;
}

std::shared_ptr<AnimatorStates> AnimatorStates::read(const std::string& bytes, const std::string& name) {
  auto states = std::make_shared<AnimatorStates>();
  Reader(*states, AssetFile::parse(name, bytes)->content()).read();
  return states;
}

}  // namespace platform
