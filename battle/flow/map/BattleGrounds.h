#pragma once
// The grounds of battles, and which of their assets must be downloaded.

#include "assets/bundles/AssetPathUtils.h"
#include "battle/flow/BattleGameTypes.h"

struct BattleGround {
    EnumRtsBackgroundName name;
    const char *bundle, *asset;
    const char* assetGroup;  // empty: it ships with the client
    float maxFov = 15;       // how far the camera zooms out; nothing else depends on it
    // The shipped ground is shown until this one has been downloaded. Only grounds of the campaign's early levels need
    // that, as only the tutorial begins a fight before the download.
    bool hasReplacement = false;
};

namespace BattleGrounds {

constexpr const char* unitGroup = "RtsUnit";
constexpr int32_t FirstRemotePveBackgroundIndex = 4;  // the campaign's levels before it need no downloads

const BattleGround& Of(EnumRtsBackgroundName name);    // the shipped one for what isn't a ground
EnumRtsBackgroundName OfRoom(int32_t roomIndex);       // of a campaign's level (PveRoomIndex)
EnumRtsBackgroundName OfPlugChapter(int32_t chapter);  // of the short campaign

}  // namespace BattleGrounds
