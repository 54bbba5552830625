/*
 * Plays the shunting game by touch, as a player would, and reads the game's objects only to decide
 * where to touch and when to stop. Taps and the lever form the lowest layer, moves such as
 * fetching or leaving coaches are built on them, and whole games on the moves. A move sets the
 * switch first, then drives until a condition holds, and the siding moves end clear of the switch
 * so that the next route can be set. Waits and searches that fail throw an Error that says what
 * was missing.
 */
#include "minigames/shunting/YardHands.h"

#include "career/CareerMenus.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/lesson/TutorialManager.h"
#include "platform/interface/Layout.h"

using namespace shunting;

namespace {

// Used in both directions along x: a train is clear of a switch when it is this far past it, and a
// coach is far enough into a siding when its x is below minus this.
constexpr float lockDistance = 12.6f;
const std::string sidings[] = {"near siding", "middle siding", "far siding"};

// Runs the game until the condition holds, and throws once the given seconds have passed, so a
// stuck game ends with a message.
void await(const std::string& what, const YardHands::Condition& condition, float seconds = 30) {
  if (!runUntil(condition, seconds)) throw Error("In the yard, waited in vain for " + what);
}

Vector2 screen() { return {static_cast<float>(screenWidth()), static_cast<float>(screenHeight())}; }

void tapScreen(Vector2 position) {
  pressTouch(0, position);
  releaseTouch(0);
  runSeconds(0.3f);
}

// Drags the ground, a third of the screen at a time, until the place is near the middle.
void bringIntoView(Vector3 place) {
  for (int drags = 0;; ++drags) {
    const Vector2 off = YardHands::onScreen(place) - screen() / 2;
    // The place may be up to 0.3 of the screen from the centre on either axis, which is near
    // enough to be tapped.
    if (std::abs(off.x) < 0.3f * screen().x && std::abs(off.y) < 0.3f * screen().y) return;
    if (drags == 10) throw Error("The view can't be panned to x = " + text(place.x));
    const Vector2 way = normalized(off) * std::min(length(off), screen().x / 3);
    // The drag is centred on the screen: on one 1000 wide, a place 400 to the right gives a drag
    // from about 667 to 333. The start then moves down y in steps of 20 until no widget would take
    // the touch.
    Vector2 from = screen() / 2 + way / 2;
    while (widgetAt(from)) from.y -= 20;
    pressTouch(0, from);
    // Slowing down towards the end, or the view would fly on.
    for (int frame = 0; frame <= 30; ++frame) {
      // The angle goes from 0 to 90 degrees in 30 steps, so the sine covers about 5 percent of the
      // way in the first step and nearly nothing in the last.
      moveTouch(0, from - way * std::sin(static_cast<float>(frame) * 3 * toRadians));
      runFrame();
    }
    releaseTouch(0);
    runSeconds(0.3f);
  }
}

// Buttons are told apart by place alone: the right one hangs within 0.5 of a point 2.8 above the
// coupling.
Ref<Button> shownButtonAt(Vector3 coupling) {
  for (const Ref<Button>& button : YardHands::game().object().findAllBelow<Button>())
    if (distance(button->object().position(), coupling + Vector3{0, 2.8f, 0}) < 0.5f) return button;
  throw Error("No button shows above the coupling");
}

// A coach coupled to the engine no longer counts, even while it is still on the siding's track.
bool standsIn(const YardHands::Coach& coach, const std::string& track) {
  return coach->BackwardCollider()->Spline()->object().name() == track && !YardHands::train().contains(coach);
}

}  // namespace

void YardHands::enterYard() {
  if (MainController::mainMenuScreenController) CareerMenus::openCareer();  // the yard returns to the career
  CareerMenus::enterChapter(CareerGenerationType::Shunting_Competitive);
  waitForYard();
}

void YardHands::waitForYard() {
  // The instance is tested first, as the game's state can be asked for only once there is a game.
  await("the yard", [] { return RailYardShuntingManager::instance && game().GameState() != GameState::Loading; });
  runSeconds(2);
}

RailYardShuntingTrainEngine& YardHands::engine() { return *game().object().findBelow<RailYardShuntingTrainEngine>(); }

// Sorted by falling x, and driving forward raises x, so the last in the list is the rearmost coach
// and the last to clear a switch.
List<YardHands::Coach> YardHands::train() {
  List<Coach> coaches = engine().compartments();
  std::ranges::sort(coaches, {}, [](const Coach& coach) { return -coach->Position().x; });
  return coaches;
}

Ref<RailYardSwitch> YardHands::trackSwitch(const std::string& name) {
  for (const Ref<RailYardSwitch>& candidate : game().object().findAllBelow<RailYardSwitch>())
    if (candidate->object().name() == name) return candidate;
  throw Error("No switch is called " + name);
}

// The lever -----------------------------------------------------------------------------------------------------------

void YardHands::holdLever(float value) {
  const RailYardShuntingUI& hud = *game().RailYardShuntingUI();
  await("the lever", [&] { return hud.container->isActiveInScene(); });
  runSeconds(0.2f);
  // The lever's rectangle is read next, so the layout has to be up to date.
  layOutNow();
  const Vector3 centre = hud.accCollider->find<Rectangle>()->centre();
  pressTouch(0, {centre.x, centre.y});
  runFrame();
  if (!hud.InputFlag()) throw Error("The lever can't be taken");
  // Turns the value into a distance on screen: with a width of 1000 and a factor of 200, a value
  // of 0.75 moves the touch by 0.25 * 100 * 1000 / 200 = 125.
  moveTouch(0, {centre.x, centre.y + (value - 0.5f) * 100 * screen().x / hud.accLeverFactor});
  runFrame();
}

void YardHands::releaseLever() {
  releaseTouch(0);
  runSeconds(0.8f);
}

void YardHands::drive(float value, Condition until) {
  // If the goal is already met, the lever is not touched at all.
  if (until()) return;
  holdLever(value);
  await("the end of a move", until);
  releaseLever();
}

// The yard ------------------------------------------------------------------------------------------------------------

Vector2 YardHands::onScreen(Vector3 place) {
  const Vector3 there = game().CameraControl()->Camera()->worldToScreen(place);
  return {there.x, there.y};
}

void YardHands::tap(Vector3 place) {
  bringIntoView(place);
  // The place is projected afresh here, because bringing it into view may have moved the camera.
  tapScreen(onScreen(place));
}

void YardHands::setRoute(const std::string& switchName, const std::string& track) {
  const Ref<RailYardSwitch> points = trackSwitch(switchName);
  // Taps until the wanted track is selected, with no tap if it already is, and gives up after
  // three.
  for (int taps = 0; points->selectedRoute().spline1->object().name() != track; ++taps) {
    if (taps == 3) throw Error("The switch can't be set for the " + track);
    tap(points->object().position());
  }
}

void YardHands::uncoupleAheadOf(Coach coach) {
  tap(coach->Position());
  // The first tap makes the button above the forward coupling appear, so the button can be looked
  // up only now.
  tap(shownButtonAt(coach->ForwardCollider()->object().position())->object().position());
  if (train().contains(coach)) throw Error("The coach can't be uncoupled");
}

// Moves ---------------------------------------------------------------------------------------------------------------

void YardHands::drawClearOf(const std::string& switchName) {
  const float clear = trackSwitch(switchName)->object().position().x + lockDistance;
  // The rearmost coach decides, or the engine itself when nothing is coupled. For a switch at x 30
  // the train goes on until that passes 42.6.
  drive(forward, [&] { return (train().empty() ? engine().Position() : train().back()->Position()).x > clear; });
}

// Backs in until each coach on the siding is coupled, then draws them out. An empty siding costs
// no move.
void YardHands::fetchAllFrom(const std::string& siding) {
  const auto isEmpty = [&] {
    return std::ranges::none_of(game().compartments(), [&](const Coach& coach) { return standsIn(coach, siding); });
  };
  if (isEmpty()) return;
  setRoute("sidings", siding);
  drive(backward, isEmpty);
  drawClearOf("sidings");
}

// Leaves the given coach and those behind it. They have a smaller x, so once this one is far
// enough in, they are too.
void YardHands::leaveIn(const std::string& siding, Coach first) {
  setRoute("sidings", siding);
  drive(backward, [&] { return first->Position().x < -lockDistance; });
  uncoupleAheadOf(first);
  drawClearOf("sidings");
}

void YardHands::pushToPlatform() {
  drawClearOf("platform");
  setRoute("platform", "platform line");
  // Stops as soon as play ends, whatever the outcome, so a caller that needs a win has to wait for
  // it separately.
  drive(backward, [] { return game().GameState() != GameState::Playing; });
}

// Whole games ---------------------------------------------------------------------------------------------------------

void YardHands::playLesson(Watcher seen) {
  using State = TutorialManager::TutorialState;
  const TutorialManager& lesson = *game().object().findBelow<TutorialManager>();
  // The picture is taken while the message is still up and is named after the number of the state
  // that follows it. Messages get 60 seconds instead of the usual 30.
  const auto listen = [&](State then) {
    runSeconds(1.5f);
    seen("message-" + text(static_cast<int>(then)));
    await(
        "the message before " + nameOf(then), [&] { return lesson.state() == then; }, 60);
    runSeconds(0.7f);
  };
  const auto driveTo = [&](float lever, State then) { drive(lever, [&] { return lesson.state() == then; }); };
  // The lesson has put these in view.
  const auto tapShown = [&](Vector3 place, const std::string& moment) {
    seen(moment);
    tapScreen(onScreen(place));
  };

  listen(State::IntroPhraseEnded);
  seen("lever");
  // The lesson has the player couple the wrong coaches first, so this drive has to end in that
  // state before the rest can follow.
  driveTo(backward, State::ConnectedWithWrongCompatment);
  listen(State::AfterConnectedWrongPhrasesEnd);
  driveTo(forward, State::TrainOnCommonTrack_1);
  listen(State::WeNeedToTrackSwitchPhrase);
  tapShown(trackSwitch("switch")->object().position(), "hand-on-switch");
  listen(State::ExcellentNowPushBackwardPhrasesEnded);
  driveTo(backward, State::TrainOnInitiallyEmptyYardTrack);
  listen(State::ToDecoupleTapOnTheTrainPhrasesEnded);
  tapShown(engine().Position(), "hand-on-engine");
  // The button at the engine's own rear coupling is used, which leaves the whole train behind.
  tapShown(shownButtonAt(engine().BackwardCollider()->object().position())->object().position(), "button");
  listen(State::MoveForwardPhrasesEnded);
  driveTo(forward, State::TrainOnCommonTrack_2);
  listen(State::NowYouNeedToStopAtMarkerPhrasesEnded);
  tapShown(trackSwitch("switch")->object().position(), "switch-again");
  seen("switch-set");
  driveTo(backward, State::CoupledWithCorrectCompartments);
  listen(State::MoveForwardAndStopPhrase);
  seen("marker");
  driveTo(forward, State::TrainAssembled);
  listen(State::CongratulationsPhrasesEnded);
}

// Gathers all coaches, then sorts them from the rear: wrong ones go to the near siding and right
// ones to the middle one, until no wrong one is coupled. Right coaches still at the engine then
// stay there while the others are fetched.
void YardHands::solve(Watcher seen) {
  const auto isWrong = [](const Coach& coach) { return !coach->ToBeAssembled; };
  for (const std::string& siding : sidings) fetchAllFrom(siding);
  seen("drawn-out");
  while (std::ranges::any_of(train(), isWrong)) {
    const List<Coach> coaches = train();
    // Finds the rear group of one kind. With right, wrong, wrong, it steps from 2 to 1 and stops,
    // as coach 0 differs, so two coaches are left in one move. A train of one kind gives 0 and is
    // left whole.
    int first = coaches.count() - 1;
    while (first > 0 && isWrong(coaches[first - 1]) == isWrong(coaches.back())) --first;
    leaveIn(sidings[isWrong(coaches.back()) ? 0 : 1], coaches[first]);
  }
  seen("sorted");
  // Does nothing if no right coach had to be put aside.
  fetchAllFrom(sidings[1]);
  pushToPlatform();
  runSeconds(1.5f);
  seen("station-engine");
  runSeconds(3);
  seen("departure");
  await("the win", [] { return game().GameState() == GameState::Win; });
}
