#pragma once
// The plates over what alliances have on the map.

#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/tiles/huds/TileHuds.h"

// A building: what happens to it, whose it is, and its level. Kinds of other features derive and fill it with Show.
class BigMapAllianceAreaHud : public ITileHud {
public:
    struct Words {
        std::string State, AllianceShortName, Name, AllianceFlag;
        int32_t Level = 0;
        EnumTileOwnerType OwnerType = EnumTileOwnerType::PlayerNone;
    };

    BigMapAllianceAreaHud() { SetAsset("bigmapview/prefab/hud/bigmapallianceareahud.assetbundle"); }
    void SetModel(const Ref<BaseTileModel>& model) override;

protected:
    void OnBind(Binder& node) override;
    void Show(const Words& words);

private:
    Ref<Node> mStateBackground;
    Ref<AdvancedImage> mAllianceFlag, mLevelBackground;
    Ref<StyledText> mStateText, mAllianceNameText, mPlayerNameText, mLevelNumberText;
};

// The main part of a boss.
class BigMapAllianceTargetHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

protected:
    void OnBind(Binder& node) override;
    void SetTextColor(bool isMyAlliance);

    Ref<StyledText> mStateText, mAllianceNameText, mPlayerNameText;
};
