// Every page of the menus, in every language: no letter is too small for a phone, and no text leaves its place.
#include "ExpectLegible.h"
#include "career/CareerMenus.h"
#include "core/start/MenuController.h"
#include "core/texts/LocalizationManager.h"
#include "garage/GarageMenus.h"
#include "store/packs/StoreScreenController.h"
#include "ui/OptionsMenus.h"

namespace {

struct MenuLegibility : testing::TestWithParam<int> {
  RunningGame game;

  static std::string language() { return LocalizationManager::instance->languageName[GetParam()]; }
  static void check(const std::string& page) { expectReadable(language() + ", " + page); }
  static void open(ScreenNames screen) {
    MenuController::ui_manager->ShowScreen(screen);
    runSeconds(1.5f);
    check(nameOf(screen));
  }
};

TEST_P(MenuLegibility, FromTheMainMenuToTheLastPage) {
  ASSERT_TRUE(game.startAtMenu());
  MainController::optionData->language = GetParam();
  LocalizationManager::fireTranslateEvent();
  runSeconds(1);
  check("main menu");

  using Drive = FreeDriveMenus;
  Drive::open();
  check("trip");
  for (const Ref<EditableButton>& choice :
       {Drive::tripPage().destination, Drive::tripPage().Time, Drive::tripPage().Weather}) {
    Drive::tap(choice);
    check("choice for a trip");
    Drive::pressBack();
  }
  Drive::tap(Drive::tripPage().tripTypeButton[static_cast<int>(TripType::Custom)]);
  Drive::next();
  check("train");
  Drive::tap(Drive::trainPage().AddStop);
  check("next stop");
  Drive::pickCandidate("Arakkonam");
  check("what happens at a stop");
  open(ScreenNames::MainMenu);

  CareerMenus::openCareer();
  check("chapters");
  CareerMenus::showChapter(CareerGenerationType::LHB);
  check("locked chapters");
  CareerMenus::pressBack();
  CareerMenus::settle();
  CareerMenus::enterChapter(CareerGenerationType::Chennai);
  check("calendar");
  open(ScreenNames::MainMenu);

  GarageMenus::wear(GarageMenus::wap7, 17.5f);
  GarageMenus::openGarage();
  check("trains");
  GarageMenus::openTrain(GarageMenus::wap7);
  GarageMenus::tap(GarageMenus::panel().info);
  GarageMenus::tap(GarageMenus::panel().servicingBottomCanvas->object().child("condition"));
  check("a train");
  for (const CustomizeEnu tab : {CustomizeEnu::skinScreen, CustomizeEnu::hornScreen, CustomizeEnu::propsScreen}) {
    GarageMenus::customise(tab);
    check("options of a train");
  }
  open(ScreenNames::MainMenu);
  GarageMenus::openNetwork();
  check("stations");
  GarageMenus::selectAnnouncement(2);
  check("announcements");

  open(ScreenNames::Store);
  CareerMenus::tap(StoreScreenController::instance->sampleCard[1]->buyButton);
  check("pack");
  for (const ScreenNames screen :
       {ScreenNames::SeasonPass, ScreenNames::Achievements, ScreenNames::DailyTasks, ScreenNames::Spinner,
        ScreenNames::seansonChapterLobby, ScreenNames::seasonChapter, ScreenNames::KestrovaZone, ScreenNames::MainMenu})
    open(screen);
  OptionsMenus::open();
  for (const char* tab : {"game play", "graphics", "account", "audio"}) {
    OptionsMenus::showTab(tab);
    check(tab);
  }
}

INSTANTIATE_TEST_SUITE_P(InEachLanguage, MenuLegibility, testing::Range(0, 9));

}  // namespace
