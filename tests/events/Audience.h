// Somebody who sits beside the player, reads along and listens. At the end of a story it knows which lines of the
// screenplay never stood on the screen, whole and long enough to be read, and which of the mission's sounds were heard.
//
//   Audience audience;
//   level.playUntil([&] { audience.watch(); return level.report() != nullptr; });
//   EXPECT_EQ(audience.missed(), "");
#pragma once

#include <map>
#include <set>

#include "events/ChapterTrip.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/conversations/Phrase.h"
#include "platform/interface/Label.h"
#include "platform/sound/SoundSource.h"

class Audience {
 public:
  // Scenes that only somebody hears who drives otherwise, by their names in tools/lines/.
  std::set<std::string> elsewhere;

  // Once a frame.
  void watch() {
    const Ref<EventBaseClass> part = MainController::_eventSystemManager->_currentEvent;
    if (!part || !Game::inputController || !RunningTrip::hub().communicationManager) return;
    if (part != part_) readScript(*(part_ = part));
    for (const Ref<SoundSource>& sound : part->object().findAllBelow<SoundSource>())
      if (sound->isPlaying() && sound->volume > 0) heard_.insert(sound->object().name());
    if (!conversations().isTalking()) return;
    for (const Ref<Label>& label : conversations().communicationUIManager->object().findAllBelow<Label>())
      if (const auto line = shownFor_.find(label->text); line != shownFor_.end()) line->second += frameTime();
  }

  // One to a line, or "".
  std::string missed() const {
    constexpr float glimpse = 0.8f;  // seconds; the shortest word takes as long
    std::string lines;
    for (const auto& [scene, step] : script_) {
      const auto wasRead = [&](const std::string& line) { return shownFor_.at(line) >= glimpse; };
      if (elsewhere.contains(scene) || std::ranges::any_of(step, wasRead)) continue;
      lines += "\n" + scene + ": " + step[0] + " (" + text(shownFor_.at(step[0])) + " s)";
    }
    return lines;
  }

  const std::set<std::string>& heard() const { return heard_; }

 private:
  // Of several replies one is enough.
  using Step = std::pair<std::string, List<std::string>>;

  void readScript(const EventBaseClass& part) {
    for (const Ref<Phrase>& phrase : part.object().findAllBelow<Phrase>(Among::all)) {
      const std::string& name = phrase->object().name();
      const std::string scene = name.substr(0, name.find_last_not_of(" 0123456789") + 1);
      const bool isReply = phrase->_communicatorType == CommunicatorType::respone;
      List<std::string> replies;
      for (const DialogueClass& line : phrase->lines()) {
        if (!shownFor_.emplace(line.dialogueText, 0).second) continue;  // each part carries the whole screenplay
        isReply ? replies.add(line.dialogueText) : script_.add({scene, {line.dialogueText}});
      }
      if (!replies.empty()) script_.add({scene, replies});
    }
  }

  Ref<EventBaseClass> part_;
  List<Step> script_;
  std::map<std::string, float> shownFor_;
  std::set<std::string> heard_;
};
