/*
 * Lists the fields of the profile editor's types, and shrinks the editor's menu to nothing as soon
 * as it starts.
 */
#include "ui/screens/unused/PlayerDetail.h"

#include "platform/motion/Tween.h"

// The two current indices of PlayerDetail are not among its listed fields.
RECORD_DESCRIPTION(PlayerInfo, name, city, cityName, thumbnail, editFinished)
DESCRIPTION(CardPlayerAvatar, Component, cardSize, playerCard, playerAvatar, index)
DESCRIPTION(CardPlayerCity, Component, cityCard, cityIcon, stateIcon, cityName, index, OnSelect, OnDeSelect)
DESCRIPTION(PlayerDetail, Component, playerDetailMenu, rewardMenu, bottomMenu, avatarSample, citySample, avatarParent,
            cityParent, avatarCards, cityCards, next, back, accept, nameInput, playerIcons, summaryName, summaryCity,
            summaryImage, playerInfo, normalAvatarSize, selectedAvatarSize)

void PlayerDetail::onStart() { scaleTo(playerDetailMenu, 0, 0.05f); }
