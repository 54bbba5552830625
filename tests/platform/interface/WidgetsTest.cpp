// Screens as layouts describe them, used as players do: by touching them.
#include <gtest/gtest.h>

#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Display.h"
#include "platform/interface/DebugButtons.h"
#include "platform/interface/DropDown.h"
#include "platform/interface/Image.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "platform/interface/TextInput.h"
#include "platform/interface/Toggle.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// Listeners write here what they were called with, so one string shows both the order and the
// number of calls.
std::string diary;

// Reading also empties the diary, so each check sees only what happened since the one before.
std::string taken() { return std::exchange(diary, ""); }

// Takes the calls of the widgets under test. It sits on the canvas that show builds, where layouts
// reach it as "@".
class Shop : public Component {
 public:
  int coins = 0;
  void Buy(int price, Ref<SceneObject> ware) {
    coins -= price;
    diary += "bought " + ware->name() + " ";
  }
  void Note(std::string what) { diary += what + " "; }
  void NoteOn(bool on) { diary += on ? "on " : "off "; }
  void NoteValue(float value) { diary += platform::text(value) + " "; }
  void NoteChoice(int value) { diary += platform::text(value) + " "; }
  void NoteText(std::string text) { diary += text + " "; }
  DESCRIBED(Shop)
};
// Buy and Note are listed because layouts call them by name; the other methods are bound in code
// through member pointers.
DESCRIPTION(Shop, Component, coins, Buy, Note)

class Interface : public testing::Test {
 protected:
  // A picture test may have left its display open. The pixel positions in the tests below count on
  // 960 x 540, and the log starts empty so that only errors of this test can fail it.
  Interface() {
    if (Display::isOpen()) Display::close();
    Display::resize(960, 540);
    clearLog();
    diary.clear();
  }
  // Objects go first, then the source and templates they came from. The log is read last, so an
  // error written while things are taken down fails the test too.
  ~Interface() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
    removeAssetSource("test");
    forgetTemplates("test:");
    for (const LogLine& line : logLines())
      if (line.severity == Severity::error) ADD_FAILURE() << line.text;
  }

  // A canvas of 1920 x 1080 units on a screen of half as many pixels.
  void show(std::string children) {
    // The children are captured by value, since the source may be asked after show has returned.
    // The canvas carries a Shop, so that a layout can call it without describing one.
    addAssetSource("test", [=](std::string_view path) -> std::optional<std::string> {
      if (path != "canvas.json") return {};
      return R"({ "name": "Canvas", "components": { "Canvas": {}, "Shop": {} }, "children": [)" + children + "] }";
    });
    canvas = spawn("test:canvas");
    runFrame();
  }
  // A wrong path is reported by name. It is an EXPECT because ASSERT cannot stand in a function
  // that returns a value.
  Ref<SceneObject> at(std::string_view path) {
    Ref<SceneObject> found = canvas->child(path);
    EXPECT_TRUE(found) << path;
    return found;
  }
  Ref<Rectangle> rectangle(std::string_view path) { return at(path)->find<Rectangle>(); }
  // On a canvas that lies on the screen, world coordinates are pixels, so the centre can be
  // touched as it is.
  Vector2 middle(std::string_view path) {
    Vector3 centre = rectangle(path)->centre();
    return {centre.x, centre.y};
  }

  // Press and release both arrive before the first frame, as in a very quick touch. The further
  // frames leave time for what the click sets off.
  void tap(Vector2 position) {
    pressTouch(0, position);
    releaseTouch(0);
    runFrame();
    runFrame();
    runFrame();
  }
  void tap(std::string_view path) { tap(middle(path)); }
  // The finger moves in equal steps and the last one ends exactly at the goal: with 4 frames it
  // stands at 1/4, 2/4, 3/4 and 4/4 of the way. It is lifted right after moving, so a list may
  // still have speed when it is let go.
  void drag(Vector2 from, Vector2 to, int frames = 4) {
    pressTouch(0, from);
    runFrame();
    for (int i = 1; i <= frames; ++i) {
      moveTouch(0, from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
      runFrame();
    }
    releaseTouch(0);
    runFrame();
  }

  Ref<SceneObject> canvas;
};

// Scaled places come out of float sums, so a hundredth of a pixel is allowed.
void expectRect(Rect found, Rect wanted) {
  constexpr float nothing = 0.01f;
  EXPECT_NEAR(found.x, wanted.x, nothing);
  EXPECT_NEAR(found.y, wanted.y, nothing);
  EXPECT_NEAR(found.width, wanted.width, nothing);
  EXPECT_NEAR(found.height, wanted.height, nothing);
}

TEST_F(Interface, RectanglesHoldToTheirAnchorsInPixelsOfTheScreen) {
  show(
      R"({ "name": "corner", "components": { "Rectangle": { "anchors": "top right", "insets": [20, 10], "size": [200, 80] } } },
          { "name": "bar", "components": { "Rectangle": { "anchors": "fill top", "insets": 0, "size": [0, 100] } },
            "children": [ { "name": "title", "components": { "Rectangle": { "anchors": "fill", "insets": [40, 10, 60, 20] } } } ] },
          { "name": "share", "components": { "Rectangle": { "anchors": [0.25, 0, 0.5, 1], "insets": 0 } } })");
  // At half scale the corner is 100 x 40 pixels. Its right edge lies 20 / 2 = 10 pixels from 960
  // and its top 5 pixels below 540, which gives x = 850 and y = 495. The four insets of the title
  // count from left, bottom, right and top: 960 - 20 - 30 = 910 wide and 50 - 5 - 10 = 35 high.
  expectRect(rectangle("corner")->worldRect(), {850, 495, 100, 40});
  expectRect(rectangle("bar")->worldRect(), {0, 490, 960, 50});
  expectRect(rectangle("bar/title")->worldRect(), {20, 495, 910, 35});
  expectRect(rectangle("share")->worldRect(), {240, 0, 240, 540});

  // A longer screen has more to the sides.
  Display::resize(1200, 540);
  // The height is unchanged, so the scale stays at one half and only the width grows: 1200 - 10 -
  // 100 = 1090 for the corner.
  runFrame();
  expectRect(rectangle("corner")->worldRect(), {1090, 495, 100, 40});
  expectRect(rectangle("bar/title")->worldRect(), {20, 495, 1150, 35});
  // Without scaling, units are pixels: 1200 - 20 - 200 = 980 and 540 - 10 - 80 = 450.
  canvas->find<Canvas>()->scaled = false;
  runFrame();
  expectRect(rectangle("corner")->worldRect(), {980, 450, 200, 80});
}

TEST_F(Interface, AnObjectsPlaceAndItsAnchoredPositionStayInStep) {
  show(R"({ "name": "left", "components": { "Rectangle": { "anchors": "left", "position": [100, 0] } } },
          { "name": "right", "components": { "Rectangle": { "anchors": "fill right", "insets": 0, "size": [300, 0] } } })");
  Ref<Rectangle> card = rectangle("left");
  Ref<SceneObject> right = at("right");
  // Positions are in pixels and anchored positions in units from the anchor, here the left edge:
  // 480 pixels are 960 units. Below, 40 units are 20 pixels, and seen from the middle of the
  // canvas they are 40 - 960 = -920.
  card->object().setPosition({480, 270, 0});
  EXPECT_FLOAT_EQ(card->anchoredPosition().x, 960);
  card->setAnchoredX(40);
  EXPECT_FLOAT_EQ(card->object().position().x, 20);
  EXPECT_FLOAT_EQ(card->object().localPosition().x, -920);

  // Under another widget and back, to learn where that widget is as seen from here.
  card->object().setParent(right);
  EXPECT_FLOAT_EQ(card->object().position().x, 20) << "it stays where it was on the screen";
  // This puts the card on the left edge of the other widget, which begins 300 units before the
  // right end of the canvas. Back under the canvas the same place reads 1920 - 300 = 1620.
  card->setAnchoredPosition({});
  card->object().setParent(canvas);
  EXPECT_FLOAT_EQ(card->anchoredPosition().x, 1920 - 300);

  // Copies of what was moved stay there; below another parent they keep their distance to its edge.
  Ref<SceneObject> copy = card->object().copy(right);
  EXPECT_FLOAT_EQ(copy->find<Rectangle>()->anchoredPosition().x, 1920 - 300);
  card->object().setParent(right, Keep::local);
  EXPECT_FLOAT_EQ(card->anchoredPosition().x, 1920 - 300);
}

// A click writes the press, the release, the calls of the layout in their order and last the
// listeners added in code.
TEST_F(Interface, ButtonsRunWhatTheirLayoutNamesAndThenWhatCodeAdded) {
  show(R"({ "name": "buy", "components": { "Image": {}, "Button": {
              "onClick": [ { "on": "@", "call": "Buy", "with": [3, "@buy"] }, { "on": "@", "call": "Note", "with": ["sound"] } ],
              "onPress": [ { "on": "@", "call": "Note", "with": ["down"] } ],
              "onRelease": [ { "on": "@", "call": "Note", "with": ["up"] } ] } } })");
  Ref<Shop> shop = canvas->find<Shop>();
  Ref<Button> button = at("buy")->find<Button>();
  auto note = [&](std::string what) {
    button->clicked.add(shop.get(), std::function<void()>([=] { shop->Note(what); }));
  };
  note("code");
  tap("buy");
  EXPECT_EQ(taken(), "down up bought buy sound code ");
  EXPECT_EQ(shop->coins, -3);

  // Listeners may change their own button's list, and end it.
  button->clicked.removeAll();
  // The listener clears the list that is just being worked through and destroys the button. The
  // one behind it must still be called, so a round that has begun goes on to its end.
  button->clicked.add(shop.get(), std::function<void()>([=] {
                        button->clicked.removeAll();
                        button->object().destroyNow();
                      }));
  note("last");
  tap("buy");
  EXPECT_EQ(taken(), "down up bought buy sound last ");
  // The button stood in the middle of the screen; now nothing is there to answer.
  tap({480, 270});
  EXPECT_EQ(taken(), "");
}

// References such as "@screen" must lead into the copy once its screen is copied. Otherwise a tap
// on the copy would take coins from the original.
TEST_F(Interface, ACopiedButtonCallsItsOwnScreen) {
  show(R"({ "name": "screen", "components": { "Shop": {} }, "children": [
              { "name": "buy", "components": { "Image": {}, "Button": {
                "onClick": [ { "on": "@screen", "call": "Buy", "with": [1, "@screen/buy"] } ] } } } ] })");
  Ref<SceneObject> copy = at("screen")->copy(canvas);
  // Buy writes the name of the ware, so the new name shows that the second argument points into
  // the copy as well.
  copy->child("buy")->rename("copied");
  tap("screen/buy");
  EXPECT_EQ(taken(), "bought copied ") << "the copy lies over the original";
  EXPECT_EQ(copy->find<Shop>()->coins, -1);
  EXPECT_EQ(at("screen")->find<Shop>()->coins, 0);
}

// What keeps a touch in the middle of the screen from the button there.
TEST_F(Interface, TouchesGoToTheTopmostWidgetThatTakesThem) {
  struct Case {
    const char* what;
    std::function<void()> change;
    bool clicks;
  };
  // The cases capture these by reference. Each round of the loop has to fill them from its new
  // canvas before it calls change.
  Ref<CanvasGroup> above, below;
  Ref<Image> cover;
  Ref<Button> button;
  const Case cases[] = {
      {"a cover lies over it", [] {}, false},
      {"an invisible cover still does", [&] { above->alpha = 0; }, false},
      {"its group lets touches through", [&] { above->blocksTouches = false; }, true},
      {"the cover itself does", [&] { cover->touchable = false; }, true},
      {"the cover is hidden", [&] { cover->object().setActive(false); }, true},
      {"the cover was shrunk to nothing", [&] { cover->object().setScale(0); }, true},
      {"the cover is seen edge-on",
       [&] {
         // Turned by 90 degrees about the upright axis, the cover has no width left on the screen.
         cover->object().setAngles({0, 90, 0});
       },
       true},
      {"the button's group can't be used", [&] { above->blocksTouches = false, below->interactable = false; }, false},
      {"the button can't be used", [&] { above->blocksTouches = false, button->interactable = false; }, false},
      {"the button is switched off", [&] { above->blocksTouches = false, button->setEnabled(false); }, false},
      {"the button lies in front now", [&] { below->object().setSiblingIndex(1); }, true},
      {"its canvas is higher",
       [&] {
         // With a canvas of its own and a higher order, the button comes before the cover, though
         // the cover stands later among the siblings.
         Ref<Canvas> own = below->object().add<Canvas>();
         own->order = 5;
       },
       true},
      {"its canvas takes no touches",
       [&] {
         // The cover lets touches through here, so that only the canvas itself can be what keeps
         // the click away.
         above->blocksTouches = false;
         canvas->find<Canvas>()->touchable = false;
       },
       false},
      {"its canvas is switched off",
       [&] {
         above->blocksTouches = false;
         canvas->find<Canvas>()->setEnabled(false);
       },
       false},
  };
  for (const Case& each : cases) {
    show(R"({ "name": "below", "components": { "CanvasGroup": {} }, "children": [
                { "name": "button", "components": { "Image": {}, "Button": {
                  "onClick": [ { "on": "@", "call": "Note", "with": ["click"] } ] } } } ] },
            { "name": "above", "components": { "CanvasGroup": {} }, "children": [
                { "name": "cover", "components": { "Rectangle": { "anchors": "fill", "insets": 0 }, "Image": {} } } ] })");
    above = at("above")->find<CanvasGroup>();
    below = at("below")->find<CanvasGroup>();
    cover = at("above/cover")->find<Image>();
    button = at("below/button")->find<Button>();
    // The cover fills its parent, so this size lays it over the button: 400 units are 200 pixels
    // around the middle.
    at("above")->add<Rectangle>()->setSize({400, 400});
    each.change();
    runFrame();
    tap("below/button");
    EXPECT_EQ(taken(), each.clicks ? "click " : "") << each.what;
    // The old canvas would go on taking touches, and a remembered template would hide the new
    // layout of the next round.
    canvas->destroyNow();
    forgetTemplates("test:");
  }
}

// A touch becomes a ray from the camera, and the nearest button in front of the camera takes it.
TEST_F(Interface, ButtonsInTheWorldAreTouchedThroughACamera) {
  show("");
  Ref<Shop> shop = canvas->find<Shop>();
  auto sign = [&](std::string name, Vector3 place) {
    Ref<SceneObject> board = SceneObject::make(name);
    board->add<Canvas>()->place = CanvasPlace::world;
    board->setPosition(place);
    board->setScale(0.01f);
    Ref<SceneObject> button = SceneObject::make("button", board);
    // Brings the button to the place, turn and scale of its board.
    button->resetTransform();
    button->add<Image>();
    button->add<Button>()->clicked.add(shop.get(), std::function<void()>([=] { shop->Note(name); }));
    return board;
  };
  sign("far", {0, 0, 20});
  sign("near", {0, 0, 10});
  Ref<SceneObject> right = sign("right", {5, 0, 10});
  Ref<Camera> camera = SceneObject::make("eye")->add<Camera>();
  runFrame();
  auto tapAt = [&](Vector3 point) {
    // The point is turned into the pixel at which the camera sees it, so each tap goes through the
    // same camera as the search for the button. From the origin, the near sign lies on the line to
    // the far one.
    Vector3 onScreen = camera->worldToScreen(point);
    tap({onScreen.x, onScreen.y});
    return taken();
  };
  EXPECT_EQ(tapAt({0, 0, 20}), "near ");
  // At scale 0.01 a button of 100 units reaches half a unit to each side of its middle. Around x =
  // 5 that takes in 5.4 but not 5.6.
  EXPECT_EQ(tapAt({5.4f, 0.4f, 10}), "right ");
  EXPECT_EQ(tapAt({5.6f, 0.4f, 10}), "");
  camera->object().setPosition({0, 0, 15});
  EXPECT_EQ(tapAt({0, 0, 20}), "far ") << "the nearer one is behind the camera now";
  // One sign names its camera and the others leave it open. The tap lands where the far sign was
  // seen before, but a camera that is switched off shows nothing to touch.
  right->find<Canvas>()->camera = camera;
  camera->setEnabled(false);
  EXPECT_EQ(tapAt({0, 0, 20}), "") << "nobody sees it";
}

TEST_F(Interface, HoldingEndsAlsoWhenTheWidgetIsGone) {
  show(R"({ "name": "horn", "components": { "Image": {}, "Button": {
              "onClick": [ { "on": "@", "call": "Note", "with": ["click"] } ],
              "onPress": [ { "on": "@", "call": "Note", "with": ["blow"] } ],
              "onRelease": [ { "on": "@", "call": "Note", "with": ["still"] } ] } } })");
  Vector2 horn = middle("horn");
  // Both fingers press the horn and slide off it. The first one holds it, so "blow" is written
  // once and the second finger changes nothing when it leaves.
  for (int finger : {0, 1}) {
    pressTouch(finger, horn);
    runFrame();
    moveTouch(finger, {10, 10});
    runFrame();
  }
  releaseTouch(1);
  runFrame();
  EXPECT_TRUE(at("horn")->find<Button>()->isHeld()) << "by the finger that pressed it";
  releaseTouch(0);
  runFrame();
  EXPECT_EQ(taken(), "blow still ") << "let go elsewhere it is no click";
  pressTouch(0, horn);
  runFrame();
  // Hiding the widget ends the hold at once, without waiting for a frame. The finger that is
  // lifted later has nothing left to release.
  at("horn")->setActive(false);
  EXPECT_EQ(taken(), "blow still ");
  releaseTouch(0);
  runFrame();
  EXPECT_EQ(taken(), "");
}

TEST_F(Interface, ValuesTellTheirListenersOnceAndOnlyWhenTheyChange) {
  show(R"({ "name": "toggle", "components": { "Image": {}, "Toggle": {} } },
          { "name": "slider", "components": { "Rectangle": { "position": [0, 200], "size": [400, 40] }, "Image": {},
              "Slider": { "from": 10, "to": 75, "value": 10, "wholeNumbers": true, "handle": "@slider/handle" } },
            "children": [ { "name": "handle", "components": { "Rectangle": { "size": [40, 40] }, "Image": {} } } ] })");
  Ref<Shop> shop = canvas->find<Shop>();
  Ref<Toggle> toggle = at("toggle")->find<Toggle>();
  Ref<Slider> slider = at("slider")->find<Slider>();
  toggle->changed.add(shop.get(), &Shop::NoteOn);
  slider->changed.add(shop.get(), &Shop::NoteValue);

  // The tap switches it on, so setOn(true) changes nothing and is not told. The silent change at
  // the end is not told either.
  tap("toggle");
  toggle->setOn(true);
  toggle->setOn(false);
  toggle->setOnSilently(true);
  EXPECT_EQ(taken(), "on off ");

  // 20.4 becomes the whole number 20, so the next call changes nothing. 1000 is held at the upper
  // end, 75.
  slider->setValue(20.4f);
  slider->setValue(20);
  slider->setValue(1000);
  slider->setValueSilently(10);
  EXPECT_EQ(taken(), "20 75 ");
  // The slider is 400 units or 200 pixels wide, so this is its left end. The press there gives 10,
  // which it has already, and is not told. 100 pixels on is half of the range from 10 to 75, which
  // comes to 42 as a whole number, and the handle stands at (42 - 10) / 65.
  Vector2 start = middle("slider") - Vector2{100, 0};
  drag(start, start + Vector2{100, 50}, 1);
  EXPECT_EQ(taken(), "42 ") << "half way, however far above the finger is";
  EXPECT_NEAR(rectangle("slider/handle")->anchors().lowerLeft.x, 32.0f / 65, 1e-5);
  // A range without length must give 0; dividing by it would give no number at all.
  slider->setRange(0, 0);
  EXPECT_EQ(slider->fraction(), 0);
}

TEST_F(Interface, OfSeveralTabsOneIsOpen) {
  show(R"({ "name": "row", "components": { "Rectangle": { "size": [700, 100] }, "HorizontalLayout": {} }, "children": [
            { "name": "1", "base": "interface/tab", "components": { "Toggle": { "on": true } } },
            { "name": "2", "base": "interface/tab" } ] })");
  auto isOn = [&](const char* tab) { return at(tab)->find<Toggle>()->isOn(); };
  // Opening the second tab has to close the first. The next tap shows that the open one cannot be
  // switched off, as then none would be open.
  tap("row/2");
  EXPECT_TRUE(!isOn("row/1") && isOn("row/2"));
  tap("row/2");
  EXPECT_TRUE(isOn("row/2"));
}

TEST_F(Interface, DebugButtonsShowWhileTheyAreAskedFor) {
  // Each call keeps the button on the screen for a while and tells whether it was clicked. That is
  // why the test asks again around every frame of the touch.
  auto ask = [] { return debugButton({10, 10, 100, 50}, "Add coins"); };
  EXPECT_FALSE(ask());
  runFrame();
  ask();
  pressTouch(0, {20, 20});
  runFrame();
  releaseTouch(0);
  ask();
  runFrame();
  // The click is handed out once; asking again in the same frame gives false.
  EXPECT_TRUE(ask());
  EXPECT_FALSE(ask());
  // Two frames in which nobody asks are enough for the button to be gone.
  runFrame();
  runFrame();
  EXPECT_FALSE(widgetAt({20, 20}));
}

// The content is 30 + 470 + 20 + 480 = 1000 units high in a view of 400. It can so move by 600
// units, and the handle of the bar takes 400 / 1000 = 0.4 of its length. Position 1 is the top of
// the list and 0 its end.
const char* scrollingList =
    R"({ "name": "view", "components": { "Rectangle": { "size": [400, 400] }, "Image": {}, "Mask": {},
      "ScrollView": { "content": "@view/content", "verticalBar": "@bar" } },
    "children": [ { "name": "content", "components": {
        "Rectangle": { "anchors": "fill top", "insets": 0, "size": [0, 1000] },
        "VerticalLayout": { "spacing": 20, "stretch": true, "padding": { "top": 30 } }, "ContentSize": {} },
      "children": [ { "name": "first", "components": { "Rectangle": { "size": [1, 470] }, "Image": {}, "Button": {
                        "onClick": [ { "on": "@", "call": "Note", "with": ["click"] } ] } } },
                    { "name": "second", "components": { "Rectangle": { "size": [1, 480] }, "Image": {} } } ] } ] },
  { "name": "bar", "components": { "Rectangle": { "anchors": "fill right", "insets": 0, "size": [30, 0] }, "Image": {},
      "ScrollBar": { "vertical": true, "handle": "@bar/handle" } },
    "children": [ { "name": "handle", "components": { "Rectangle": { "anchors": "fill", "insets": 0 }, "Image": {} } } ] })";

TEST_F(Interface, AListFollowsTheFingerAndItsBarAndTheirOthers) {
  show(scrollingList);
  Ref<ScrollView> view = at("view")->find<ScrollView>();
  Ref<ScrollBar> bar = at("bar")->find<ScrollBar>();
  EXPECT_FLOAT_EQ(rectangle("view/content")->height(), 1000);
  EXPECT_FLOAT_EQ(rectangle("view/content/first")->width(), 400);
  EXPECT_FLOAT_EQ(view->position().y, 1);
  EXPECT_FLOAT_EQ(bar->handleSize(), 0.4f);

  // 60 pixels are 120 of the 600 units that it can move.
  Vector2 start = middle("view");
  pressTouch(0, start);
  runFrame();
  moveTouch(0, start + Vector2{0, 60});
  runFrame();
  EXPECT_FLOAT_EQ(view->position().y, 0.8f);
  EXPECT_FLOAT_EQ(bar->value(), 0.8f);
  // The finger lies still for so long that no speed is left from its move when it is lifted.
  for (int i = 0; i < 60; ++i) runFrame();
  releaseTouch(0);
  runFrame();
  EXPECT_EQ(taken(), "") << "a button that was dragged is not clicked";
  EXPECT_FLOAT_EQ(view->position().y, 0.8f) << "a finger that rested throws nothing";

  bar->setValue(0.25f);
  runFrame();
  EXPECT_FLOAT_EQ(view->position().y, 0.25f);

  // Switched off, both go their own way; switched on, the content stays.
  view->setEnabled(false);
  // While the view is off, the bar and the content are moved to places that do not agree. Once it
  // is on, the content decides: 40 of 600 units up is a position of about 0.93, and the bar takes
  // it over.
  bar->setValue(1);
  view->content->setAnchoredY(40);
  runFrame();
  view->setEnabled(true);
  runFrame();
  EXPECT_FLOAT_EQ(view->content->anchoredPosition().y, 40);
  EXPECT_FLOAT_EQ(bar->value(), view->position().y);

  // Pulled beyond its end it comes back.
  view->setPosition({0, 1});
  drag(start, start - Vector2{0, 80});
  EXPECT_GT(view->position().y, 1);
  runSeconds(1);
  EXPECT_FLOAT_EQ(view->position().y, 1);

  // What the frame cuts off can't be touched.
  tap(start + Vector2{0, 60});
  tap(start + Vector2{0, 110});
  EXPECT_EQ(taken(), "click ");
}

TEST_F(Interface, ACarouselRestsOnACard) {
  // Cards stand 300 + 40 = 340 units apart, which is 170 pixels.
  show(R"({ "name": "cards", "components": { "Rectangle": { "size": [1000, 400] }, "Image": {}, "Carousel": {},
              "ScrollView": { "content": "@cards/row", "horizontal": true, "vertical": false } },
            "children": [ { "name": "row", "components": { "Rectangle": { "anchors": "left", "insets": 0 },
                "HorizontalLayout": { "spacing": 40 }, "ContentSize": { "horizontal": true } }, "children": [
              { "name": "1", "components": { "Rectangle": { "size": [300, 300] } } },
              { "name": "2", "components": { "Rectangle": { "size": [300, 300] } } },
              { "name": "3", "components": { "Rectangle": { "size": [300, 300] } } },
              { "name": "4", "components": { "Rectangle": { "size": [300, 300] } } } ] } ] })");
  Ref<Carousel> cards = at("cards")->find<Carousel>();
  cards->changed.add(canvas->find<Shop>().get(), &Shop::NoteChoice);
  // Lets the carousel come to rest after the start and drops what it told meanwhile.
  runSeconds(1);
  taken();
  auto offCentre = [&](const char* card) { return std::abs(middle(card).x - middle("cards").x); };
  // A jump is there at once, without a frame, while scrollTo is on its way for a time. Indices
  // begin at 0 and the names at 1, so card 3 is number 2.
  cards->jumpTo(0);
  EXPECT_LT(offCentre("cards/row/1"), 0.01f);
  cards->scrollTo(2);
  EXPECT_TRUE(cards->isBeingScrolled());
  runSeconds(2);
  EXPECT_FALSE(cards->isBeingScrolled());
  EXPECT_LT(offCentre("cards/row/3"), 0.01f);
  EXPECT_EQ(cards->selected(), 2);

  // 150 pixels to the right are almost one card back.
  Vector2 start = middle("cards");
  // The drag stops 20 pixels short of the next card, so the carousel has to go the rest by itself.
  drag(start, start + Vector2{150, 0}, 10);
  runSeconds(2);
  EXPECT_EQ(cards->selected(), 1);
  EXPECT_LT(offCentre("cards/row/2"), 0.01f);
}

TEST_F(Interface, LayoutsFitTheirTextsAndLeaveTheirChildrenWhenSwitchedOff) {
  show(R"({ "name": "bubble", "components": { "Rectangle": { "size": [500, 10] }, "ContentSize": {},
              "VerticalLayout": { "stretch": true, "spacing": 10, "padding": { "left": 20, "right": 20, "top": 30, "bottom": 5 } } },
            "children": [ { "name": "name", "components": { "Label": { "text": "Asha", "size": 40 }, "ContentSize": {} } },
                          { "name": "text", "components": { "Label": { "size": 30 }, "ContentSize": {} } } ] },
          { "name": "grid", "components": { "Rectangle": { "size": [330, 500] },
              "GridLayout": { "cellSize": [100, 50], "spacing": [10, 20], "alignX": "right" } }, "children": [
                { "name": "1" , "components": { "Rectangle": {} } }, { "name": "2", "components": { "Rectangle": {} } },
                { "name": "3" , "components": { "Rectangle": {} } }, { "name": "4", "components": { "Rectangle": {} } } ] })");
  Ref<Label> text = at("bubble/text")->find<Label>();
  text->text = "one line";
  // Lays out without running a frame, so the sizes can be read right after the text was set.
  layOutNow();
  float oneLine = rectangle("bubble/text")->height(), small = rectangle("bubble")->height();
  // The padding of 20 on both sides leaves 500 - 40 = 460 for the text. The height adds up from
  // above: padding, name, spacing, text, padding.
  EXPECT_FLOAT_EQ(rectangle("bubble/text")->width(), 460);
  EXPECT_FLOAT_EQ(small, 30 + rectangle("bubble/name")->height() + 10 + oneLine + 5);
  text->text = "The express to the coast waits on platform four until the signal shows green.";
  layOutNow();
  // The text needs at least two lines now. Slightly less than twice the height is asked for, since
  // a second line need not add a full first one. The bubble must grow by just as much as its text.
  EXPECT_GT(rectangle("bubble/text")->height(), 1.9f * oneLine);
  EXPECT_FLOAT_EQ(rectangle("bubble")->height() - small, rectangle("bubble/text")->height() - oneLine);

  // In 330 units three cells of 100 fit with two gaps of 10, so the third stands 220 to the right
  // of the first. The fourth begins a new row 50 + 20 = 70 lower and stays under the first, though
  // the grid is aligned to the right.
  Vector3 corner = at("grid/1")->localPosition();
  EXPECT_EQ(at("grid/3")->localPosition() - corner, (Vector3{220, 0, 0}));
  EXPECT_EQ(at("grid/4")->localPosition() - corner, (Vector3{0, -70, 0}));
  // Switched off, the grid must neither take back the place given by hand nor close the gap of the
  // hidden child.
  at("grid")->find<GridLayout>()->setEnabled(false);
  at("grid/4")->setLocalPosition({7, 7, 0});
  at("grid/1")->setActive(false);
  runFrame();
  EXPECT_EQ(at("grid/4")->localPosition(), (Vector3{7, 7, 0}));
  // Hidden children take no cell, so the fourth moves up into the third one.
  at("grid")->find<GridLayout>()->setEnabled(true);
  runFrame();
  EXPECT_EQ(at("grid/4")->localPosition() - corner, (Vector3{220, 0, 0}));
}

TEST_F(Interface, TabsShareTheSizeAtWhichTheLongestOfThemFits) {
  show(R"({ "name": "tabs", "components": { "Rectangle": {}, "TextSizeGroup": {} }, "children": [
              { "name": "short", "components": { "Rectangle": { "size": [200, 70] }, "Label": { "text": "Doors", "size": 40, "minSize": 10, "wrap": false } } },
              { "name": "long", "components": { "Rectangle": { "size": [200, 70] }, "Label": { "text": "Pantographs", "size": 40, "minSize": 10, "wrap": false } } },
              { "name": "heading", "components": { "Rectangle": { "size": [200, 70] }, "Label": { "text": "Cab", "size": 44, "minSize": 10 } } } ] })");
  auto size = [&](const std::string& name) { return at("tabs/" + name)->find<Label>()->size; };
  layOutNow();
  // The long word has to shrink to fit into 200 units, and the short tab takes over its size. The
  // heading differs in size and wrapping and keeps its own 44.
  EXPECT_LT(size("long"), 35);
  EXPECT_EQ(size("short"), size("long"));
  EXPECT_EQ(size("heading"), 44);
  // The shared size has to be found anew from the 40 the labels ask for; starting from the
  // shrunken size, the tabs could never grow again.
  at("tabs/long")->find<Label>()->text = "Horn";
  layOutNow();
  EXPECT_EQ(size("short"), 40);
}

// A wagon that can be taken from its siding and put down on another.
class Wagon : public Component, public PressHandler, public DragHandler {
 public:
  DESCRIBED(Wagon)
  void onPress(const Press&) override { diary += "press "; }
  void onRelease(const Press&) override { diary += "release "; }
  // From here on the wagon lets touches through. It lies under the finger all the way and would
  // otherwise be found itself in place of the siding below it.
  void onDragBegin(const Press&) override {
    diary += "begin ";
    object().find<CanvasGroup>()->blocksTouches = false;
  }
  // The finger moves in pixels but the place is in canvas units: at a scale of 0.5, 100 pixels
  // move the wagon by 200 units.
  void onDrag(const Press& press) override {
    diary += "drag ";
    Ref<Rectangle> place = object().find<Rectangle>();
    place->setAnchoredPosition(place->anchoredPosition() + press.movement / canvasScale());
  }
  // Nothing lies below when the wagon is let go over empty ground, so the pointer has to be
  // checked. This is the last call of a drag and writes no space behind it.
  void onDragEnd(const Press& press) override {
    diary += "end over " + (press.under ? press.under->name() : "nothing");
  }
  float canvasScale() const { return object().findAbove<Canvas>()->scaleFactor(); }
};
// Makes the class known under its name, so that a layout can put it on an object.
DESCRIPTION(Wagon, Component)
class Siding : public Component, public DropHandler {
 public:
  DESCRIBED(Siding)
  void onDrop(const Press& press) override { diary += "drop of " + press.dragged->name() + " "; }
};
DESCRIPTION(Siding, Component)

TEST_F(Interface, DraggedThingsAreDroppedOnWhatLiesBelowThem) {
  show(R"({ "name": "siding", "components": { "Rectangle": { "position": [400, 0] }, "Image": {}, "Siding": {} } },
          { "name": "wagon", "components": { "Image": {}, "CanvasGroup": {}, "Wagon": {} } })");
  Vector2 start = middle("wagon"), end = middle("siding");
  // The way of 200 pixels is made in two moves. The first one both begins the drag and counts as a
  // movement, so no part is lost and the wagon ends at 400 units. The drop is told after the
  // release and before the end of the drag.
  drag(start, end, 2);
  EXPECT_EQ(taken(), "press begin drag drag release drop of wagon end over siding");
  EXPECT_FLOAT_EQ(rectangle("wagon")->anchoredPosition().x, 400);
}

TEST_F(Interface, ADropDownListsItsOptionsAndClosesWhenThePlayerTurnsAway) {
  show(R"({ "name": "choice", "components": { "Image": {}, "DropDown": { "caption": "@choice/caption",
              "options": [ { "text": "Passenger" }, { "text": "Goods" } ], "list": "@choice/list", "row": "@choice/list/row" } },
            "children": [ { "name": "caption", "components": { "Label": {} } },
                          { "name": "list", "components": { "Rectangle": { "position": [0, -300], "size": [300, 300] },
                              "Canvas": { "order": 100 }, "VerticalLayout": {} }, "children": [
                            { "name": "row", "components": { "Image": {}, "Button": {} }, "children": [
                              { "name": "text", "components": { "Label": {} } } ] } ] } ] })");
  Ref<DropDown> choice = at("choice")->find<DropDown>();
  choice->changed.add(canvas->find<Shop>().get(), &Shop::NoteChoice);
  EXPECT_EQ(choice->caption->text, "Passenger");
  tap("choice");
  ASSERT_EQ(at("choice/list")->childCount(), 3) << "the hidden row and two copies";
  // Child 0 is the hidden row that serves as the pattern, so child 2 is the second option, whose
  // value is 1.
  Vector3 second = at("choice/list")->child(2)->find<Rectangle>()->centre();
  tap({second.x, second.y});
  EXPECT_EQ(taken(), "1 ");
  EXPECT_EQ(choice->caption->text, "Goods");
  EXPECT_FALSE(choice->isOpen());
  tap("choice");
  EXPECT_TRUE(choice->isOpen());
  // This finger stays down through the whole tap, so a touch elsewhere must close the list even if
  // another one still rests on the widget.
  pressTouch(1, middle("choice"));  // the other thumb rests there
  tap({5, 5});
  releaseTouch(1);
  EXPECT_FALSE(choice->isOpen());
  // The old value 1 has no option any more, so it falls back to 0. This comes from code and not
  // from a choice of the player, and nobody is told.
  choice->setOptions({{"Express"}});
  EXPECT_EQ(choice->value(), 0);
  EXPECT_EQ(taken(), "");
}

TEST_F(Interface, ATextFieldTakesWhatIsTypedWhereTheCaretStands) {
  show(R"({ "name": "name", "components": { "Rectangle": { "size": [400, 60] }, "Image": {},
              "TextInput": { "label": "@name/text", "maxLength": 6 } },
            "children": [ { "name": "text", "components": { "Rectangle": { "anchors": "fill", "insets": 0 }, "Label": {} } } ] })");
  Ref<TextInput> field = at("name")->find<TextInput>();
  field->changed.add(canvas->find<Shop>().get(), &Shop::NoteText);
  // Each key is pressed and let go before any frame runs. One frame is run for the text and one
  // more for each key, so that all of them are worked off.
  auto type = [](const char* text, std::initializer_list<Key> keys = {}) {
    typeText(text);
    for (Key key : keys) pressKey(key), releaseKey(key);
    for (std::size_t i = 0; i <= keys.size(); ++i) runFrame();
  };
  type("x");
  EXPECT_EQ(field->text(), "") << "nobody listens yet";
  tap("name");
  // These are six code points in twelve bytes, just as many as maxLength allows. The field also
  // has to keep the tag as plain text.
  type("चाय<b>");
  EXPECT_EQ(field->text(), "चाय<b>") << "six letters, however many bytes";
  // The field is full, so the z is refused. Three steps back remove the tag, the caret then moves
  // before the last letter, and the fourth step back removes the vowel sign to its left.
  type("z", {Key::backspace, Key::backspace, Key::backspace, Key::left, Key::backspace});
  EXPECT_EQ(field->text(), "चय");
  // The letter goes in where the caret was left, between the two others, and enter ends the
  // writing.
  type("a", {Key::enter});
  EXPECT_EQ(field->text(), "चaय");
  EXPECT_FALSE(field->isWriting());
  // The text is the same as before. Whatever has been written so far is dropped, so that the next
  // check sees only the real change.
  field->setText("चaय");
  taken();
  field->setText("new");
  EXPECT_EQ(taken(), "new ");
}

TEST_F(Interface, OneBackPressIsTakenOnce) {
  // The key is up again before the frame runs, and the press must still be noticed.
  pressKey(Key::back);
  releaseKey(Key::back);
  runFrame();
  EXPECT_TRUE(takeBackPress());
  EXPECT_FALSE(takeBackPress());
  pressKey(Key::back);
  runFrame();
  runFrame();
  EXPECT_FALSE(takeBackPress()) << "nobody acted on it in its frame";
  releaseKey(Key::back);
  pressKey(Key('v'));
  runFrame();
  EXPECT_FALSE(keyWentDown(Key('v')));
  // The press was noted all along and only the answer was held back, so it shows at once, without
  // a new frame.
  allowDeveloperKeys(true);
  EXPECT_TRUE(keyWentDown(Key('v')) && keyHeld(Key('v')));
  // The permission and the held key would outlast this test, so both are taken back and two frames
  // clear the rest.
  allowDeveloperKeys(false);
  releaseKey(Key('v'));
  runFrame();
  runFrame();
}

TEST_F(Interface, TouchesThatNoWidgetTakesReachTheLandscape) {
  static int free = 0;
  // A static, so the picker is set once even if the test is repeated in one run. It captures
  // nothing and therefore counts in a static too, which is set to 0 again below. It finds no
  // object, so the touches stay free.
  static const bool registered = setWorldPicker([](Vector2) {
    ++free;
    return Ref<SceneObject>();
  });
  ASSERT_TRUE(registered);
  free = 0;
  show(R"({ "name": "button", "components": { "Image": {}, "Button": {} } })");
  tap("button");
  // The button took the touch, so the landscape was not even asked.
  EXPECT_EQ(free, 0);
  pressTouch(1, {10, 10});
  pressTouch(2, {20, 10});
  runFrame();
  EXPECT_EQ(free, 2);
  ASSERT_EQ(touches().count(), 2);
  // Finger 2 goes from (20, 10) to (50, 20), which is a movement of (30, 10). The pointer stays
  // with the finger that came first.
  moveTouch(2, {50, 20});
  runFrame();
  EXPECT_EQ(touches()[1].movement, (Vector2{30, 10}));
  EXPECT_EQ(pointerPosition(), (Vector2{10, 10}));
  releaseTouch(1);
  releaseTouch(2);
  runFrame();
  // The release can be seen for one frame, and only the next one removes the touches.
  EXPECT_TRUE(pointerReleased());
  runFrame();
  EXPECT_TRUE(touches().empty());
}

}  // namespace
