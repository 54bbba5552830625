// The game's own catalogues, without the rest of the game. Saved records look up what they name in them.
#pragma once

#include "content/AnnouncementInfo.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/PropsInfo.h"
#include "content/SeasonInfo.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "platform/assets/Templates.h"
#include "store/pass/SeasonPassData.h"

inline void openCatalogues(const Ref<SceneObject>& game) {
  const auto take = [&]<class Catalogue>(const char* name, Ref<Catalogue>& global) {
    global = spawn(std::string("Tvq_Info/") + name, game)->template find<Catalogue>();
  };
  take("engineinfo", MainController::engineInfo);
  take("coachinfo", MainController::coachInfo);
  take("routeinfo", MainController::routeInfo);
  take("announcementinfo", MainController::announcementInfo);
  take("propsinfo", MainController::propsInfo);
  take("Seasoninfo", MainController::seasonInfo);
  take("SeasonPass", MainController::seasonPassData);
}
