/*
 * Fills the plates that hang over alliance buildings and bosses. OnBind ties the fields to the
 * nodes of the prefab; SetModel then takes the tile's model, ignores one of another kind, and
 * writes texts, pictures and colours. For buildings it goes through Show, which knows nothing of
 * tiles and so also serves derived plates. Both plates take their colour from PlateStyle: one for
 * the player's own alliance, one for all others.
 */
#include "worldmap/territory/TerritoryHuds.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/territory/AllianceBossTile.h"
#include "worldmap/territory/TerritoryTileSpecs.h"
#include "worldmap/territory/TerritoryTiles.h"

namespace {

TextStyleEnum PlateStyle(bool isMyAlliance) {
    return isMyAlliance ? TextStyleEnum::KEL_Blue_Medium_ : TextStyleEnum::KEL_White_Medium_;
}

}  // namespace

// ---- buildings ----

void BigMapAllianceAreaHud::OnBind(Binder& node) {
    node("ScaleRoot/stateBg", mStateBackground);
    node("ScaleRoot/stateBg/stateLabel", mStateText);
    node("ScaleRoot/NameHorizontalLayout/AllianceImage", mAllianceFlag);
    node("ScaleRoot/NameHorizontalLayout/AllianceNameText", mAllianceNameText);
    node("ScaleRoot/NameHorizontalLayout/PlayerNameText", mPlayerNameText);
    node("ScaleRoot/NameHorizontalLayout/LevelImage", mLevelBackground);
    node("ScaleRoot/NameHorizontalLayout/LevelImage/LevelNumberText", mLevelNumberText);
}

void BigMapAllianceAreaHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ptr<AllianceBuildingTileModel> building = Cast<AllianceBuildingTileModel>(model);
    // A model that is no building leaves the plate as it was.
    if (!building) return;
    // Only a fortress is named by its number among the alliance's; this stays null for other
    // buildings, which give their own name.
    const Ptr<AllianceAreaTileModel> area = Cast<AllianceAreaTileModel>(model);
    Show({.State = AreaStateTexts::StateOf(*building),
          .AllianceShortName = building->AllianceShortName,
          .Name = area ? Lang::GetString(Lang::FortressOf, area->TerritoryCount) : building->BuildingName(),
          .AllianceFlag = building->AllianceFlag,
          .Level = building->Level,
          .OwnerType = building->TileOwnerType});
}

void BigMapAllianceAreaHud::Show(const Words& words) {
    const bool isAllied = !words.AllianceShortName.empty();
    // Both types are needed: a mine in which the player himself gathers is PlayerSelf and not
    // PlayerAlliance, but still gets the colours of his side.
    const bool isMine =
        words.OwnerType == EnumTileOwnerType::PlayerAlliance || words.OwnerType == EnumTileOwnerType::PlayerSelf;
    mAllianceNameText->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(words.AllianceShortName, "")));
    mAllianceFlag->SetActive(isAllied);
    if (isAllied)  // pushes don't tell the flag: until it is known, the default one is shown
        mAllianceFlag->SetSprite(
            SpriteCollectionManager::GetSprite(words.AllianceFlag.empty() ? "Ocean" : words.AllianceFlag));
    mStateText->SetText(words.State);
    // Without a state the strip behind it goes too, or an empty bar would stay.
    mStateBackground->SetActive(!words.State.empty());
    mPlayerNameText->SetText(words.Name);
    // Level 0, the default of Words, means that there is no level to show. Picture and number are
    // still set below, but stay hidden with their parent.
    mLevelBackground->SetActive(words.Level > 0);
    mLevelBackground->SetSprite(SpriteCollectionManager::GetSprite(isMine ? "World_Lvbg_L" : "World_Lvbg_C"));
    mLevelNumberText->SetText(std::to_string(words.Level));
    mLevelNumberText->SetStyle(isMine ? TextStyleEnum::KEL_Blue_Normal_ : TextStyleEnum::KEL_White_Normal_);
    for (const Ref<StyledText>& text : {mStateText, mAllianceNameText, mPlayerNameText})
        text->SetStyle(PlateStyle(isMine));
}

// ---- a boss ----

void BigMapAllianceTargetHud::OnBind(Binder& node) {
    node("ScaleRoot/stateBg/stateLabel", mStateText);
    node("ScaleRoot/NameHorizontalLayout/AllianceNameText", mAllianceNameText);
    node("ScaleRoot/NameHorizontalLayout/PlayerNameText", mPlayerNameText);
}

void BigMapAllianceTargetHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ptr<AllianceBossTileModel> boss = Cast<AllianceBossTileModel>(model);
    if (!boss) return;
    // The monster may be unknown; the name is then emptied, so that the plate doesn't go on
    // showing an earlier one.
    const auto monster = boss->Monster();
    mStateText->SetText(Lang::GetString("alliance_boss"));
    mAllianceNameText->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(boss->AllianceShortName, "")));
    mPlayerNameText->SetText(monster ? Lang::GetString(monster->Name) : "");
    SetTextColor(boss->IsAlliance());
}

void BigMapAllianceTargetHud::SetTextColor(bool isMyAlliance) {
    for (const Ref<StyledText>& text : {mStateText, mAllianceNameText, mPlayerNameText})
        text->SetStyle(PlateStyle(isMyAlliance));
}
