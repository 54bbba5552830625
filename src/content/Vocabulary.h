// The words for what the game's content is about: weathers, loads, engines, coaches, stations.
#pragma once

#include "platform/platform.h"

ENUM(weatherCondition, None, clear, cloudy, rain, thunderstorm, snow, fog)

ENUM(Payload, None, Empty, GasPipe, Coal, IronOre, WoodenLog, SquarePipe, Cars, ShippingContainer, CoalHopper,
     WoodenSheet, WaterPipe, Ballast)

ENUM(TrainEngine, None, WAP4, WAP7, WDG3A, WAP5, WDG4, WAG9, WAP_P7, WAP_P5, WAG_7, WDP_4, WAG_7_2, WAM_4, WCAM_3,
     WAP_5_Amul, WDM_3D, WDP_4D, WAG_5, WDG_4_Blue, Train_18, DEMU, WDS4D, WAG_G9, WAG_12, Train_18_Orange)

ENUM(TrainCoach, None, ICF_Blue, Boxcar, Gondola, LHB_Shatabdi, LHB_Rajdhani, ICF_Garib_Rath, LHB_Gatiman, Flatbed,
     Tanker, Flatbed_2, LHB_Duronto, Double_Decker, Deccan_Odyssey, LHB_Jan_Shatabdi, LHB_Tejas, ICF_Mahamana,
     LHB_Humsafar, Palace_On_Wheels, VandeBharat, Vistadome, Dummy, Utkrisht, ICF_Red, Classic_Shatabdi,
     Classic_Rajdhani)

ENUM(SpriteType, Engine, Coach, Routes)

ENUM(StationName, None,
     // the stations of the routes
     Chennai, Vijayawadajn, Arakkonam, Vaaniyambadi, Bengalurujn, Anantapur, Solapur, Pune, Mumbaijn, Valsad, Surat,
     Bharuch, Vadodarajn, Godhra, Dahod, Ratlamjn, Anand, Ahmedabad, Kota, Sawai, Mathurajn, Jaipur, Agra, Palwal,
     HazratNizamuddin, NewDelhi, Vishakapatnam, Bhubaneshwar, TataNagar, Kharagpur, Asansol, Howrah,
     // the places of the stories
     S_Banihal, S_Hiller_Shahbad, S_Quazigund, S_Anantnag, S_Awantipora, S_Srinagar, W_Banihal, W_Hiller_Shahbad,
     W_Quazigund, W_Anantnag, W_Awantipora, W_Srinagar, S_Cement, S_Wood, S_Woods, S_Cricket_Bat_Factory, W_Army, S_Dam,
     W_SnowIn, W_SnowOut,
     // the places of the map
     MM_Lumber, MM_Paper_Mill, MM_Rubber_Factory, MM_Harbor, MM_Quarry, MM_Tiles_Factory, MM_Cement_Factory,
     MM_Statue_Of_Unity, MM_Dam, MM_Salt, MM_Yard, MM_Textile_Industry, MM_Petroleum_Refi, MM_Solar_Plant, MM_Studio,
     MM_Stadium)

// The kinds of content packages. The first twelve each have a catalogue.
ENUM(AssetBundleType, engine, condition, route, payLoad, coach, career, announcement, skin, props, trainfault, express,
     Season, none)
ENUM(DownloadState, built_in, not_downloaded, fully_downloaded)
ENUM(BundleDownloadType, AssetBundleFromServer, PlayAssetDelivery)
