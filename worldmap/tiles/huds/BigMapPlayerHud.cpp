/*
 * Fills the plate of a city on the map with its names, level, ornament, office and camp. SetModel
 * writes the first three once for each call, while office and camp follow the city's own values
 * through subscriptions that last as long as the binding. The items for office and camp are made
 * only when first needed and then reused, hidden while there is nothing to show.
 */
#include "worldmap/tiles/huds/BigMapPlayerHud.h"

#include "activities/battles/fourking/FourKingModels.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/PlayerTables.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/kingdom/KindomOfficerModel.h"

namespace {

struct PlateLook {
    TextStyleEnum text;
    const char *levelBackground, *hammer;
};

const PlateLook& PlateLookOf(const CityTileModel& city) {
    static constexpr PlateLook own{TextStyleEnum::KEL_Green_Normal_, "World_Lvbg_M", "World_LvHammer_M"},
        ally{TextStyleEnum::KEL_Blue_Normal_, "World_Lvbg_L", "World_LvHammer_L"},
        other{TextStyleEnum::KEL_White_Normal_, "World_Lvbg_C", "World_LvHammer_C"};
    // Tested before the owner type, so a friend gets the ally's look whatever TileOwnerType says.
    if (city.IsFriend() || city.TileOwnerType == EnumTileOwnerType::PlayerAlliance) return ally;
    return city.TileOwnerType == EnumTileOwnerType::PlayerSelf ? own : other;
}

}  // namespace

class BigMapPlayerHudOfficerEffect : public UIItem {
public:
    void SetOfficerTitle(const std::string& title) {
        // The title is an office's number as text. Text that is no number hides the item and
        // leaves its pictures as they were.
        const std::optional<int32_t> office = ParseNumber<int32_t>(title);
        SetActive(office.has_value());
        if (!office) return;
        // Numbers below FirstPunishment are honours with the yellow effect; from it upwards they
        // are punishments with the purple one. Exactly one effect is active at a time.
        const bool isHonour = *office < OfficersModel::FirstPunishment;
        mOfficeIcon->SetSprite(SpriteCollectionManager::GetSprite("icon_" + title));
        mOfficeBackground->SetSprite(SpriteCollectionManager::GetSprite(isHonour ? "title_officer" : "title_slave"));
        mYellowEffect->SetActive(isHonour);
        mPurpleEffect->SetActive(!isHonour);
    }

private:
    void OnBind(Binder& node) override {
        node("YellowEffect", mYellowEffect);
        node("PurpleEffect", mPurpleEffect);
        node("OfficerBgImage", mOfficeBackground);
        node("OfficerIconImage", mOfficeIcon);
    }

    Ref<Node> mYellowEffect, mPurpleEffect;
    Ref<AdvancedImage> mOfficeBackground, mOfficeIcon;
};

class BigMapPlayerHudCampEffect : public UIItem {
public:
    void ChangeCamp(int32_t campId) {
        SetActive(campId > 0);
        if (campId > 0) mCampIcon->SetHotImageId(FourKings::FourKingCampModel::GetCampIconSprName(campId));
    }

private:
    void OnBind(Binder& node) override { node("CampIcon", mCampIcon); }

    Ref<UIHotImage> mCampIcon;
};

void BigMapPlayerHud::OnBind(Binder& node) {
    node("NamePic", mNameplate);
    node("NamePic/NamePic2", mNameOrnament);
    node("NamePic/AllianceImage", mAllianceFlag);
    node("NamePic/PlayerNameText", mPlayerNameText);
    node("LevelImage", mLevelBackground);
    node("LevelImage/LevelAddtiveImage", mLevelHammer);
    node("LevelImage/LevelNumberText", mLevelNumberText);
    node("LeftStartAttach", mCampPlace);
    node("RightEndAttach", mOfficePlace);
}

void BigMapPlayerHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ptr<CityTileModel> city = Cast<CityTileModel>(model);
    // A null model or one that is no city leaves the plate untouched, still bound to the city it
    // showed before.
    if (!city) return;
    // Ends the subscriptions to the previous city before new ones are added; otherwise its office
    // and camp would go on changing a reused plate.
    EndBinding();
    SetAllianceNameAndPlayerName(*city);
    SetLevelAndStyle(*city);
    SetCustomTitle(*city);
    city->Officer.Subscribe({this, &BigMapPlayerHud::SetOfficerTitle}).AddTo(WhileBound());
    city->CampId.Subscribe({this, &BigMapPlayerHud::SetCampIcon}).AddTo(WhileBound());
}

void BigMapPlayerHud::SetAllianceNameAndPlayerName(const CityTileModel& city) {
    const bool isAllied = !city.AllianceShortName.empty();
    mAllianceFlag->SetActive(isAllied);
    if (isAllied) mAllianceFlag->SetSprite(SpriteCollectionManager::GetSprite(city.AllianceFlag));
    // The color wraps only the alliance, so the player's name keeps the style from
    // SetLevelAndStyle. The last two digits are the opacity: AA is 170 of 255, about two thirds.
    const std::string alliance =
        isAllied ? Format("<color=#FFFFFFAA>({0})</color>", AsTyped(city.AllianceShortName)) : "";
    mPlayerNameText->SetText(alliance + AsTyped(city.PlayerNameForPresent()));
}

void BigMapPlayerHud::SetLevelAndStyle(const CityTileModel& city) {
    const PlateLook& look = PlateLookOf(city);
    const int32_t reconstructions = WorldMapSpec::GetCityReconstructionLevel(city.Level);
    // Zero already counts as reconstructed: 0 shows "0" with the hammer, while -1 shows the number
    // from GetExpandBuildingLv without it.
    const bool isReconstructed = reconstructions >= 0;
    mLevelNumberText->SetText(
        std::to_string(isReconstructed ? reconstructions : WorldMapSpec::GetExpandBuildingLv(city.Level)));
    mPlayerNameText->SetStyle(look.text);
    mLevelNumberText->SetStyle(look.text);
    mLevelBackground->SetSprite(SpriteCollectionManager::GetSprite(look.levelBackground));
    mLevelHammer->SetSprite(SpriteCollectionManager::GetSprite(look.hammer));
    mLevelHammer->SetActive(isReconstructed);
}

void BigMapPlayerHud::SetCustomTitle(const CityTileModel& city) {
    // A BName of 0 means no nameplate of his own, so nothing is looked up and ShowNameplate gets
    // null.
    ShowNameplate(city.BName ? IndividuationConfig::GetDataById(city.BName) : nullptr, mNameplate, mNameOrnament);
}

void BigMapPlayerHud::SetOfficerTitle(const std::string& title) {
    // Cities without an office never cost an item. Once made, the item gets each later title, an
    // empty one too, so that an old office doesn't stay on the plate.
    if (!mOfficerEffect && !title.empty())
        mOfficerEffect = AddSubitemToNode<BigMapPlayerHudOfficerEffect>(mOfficePlace);
    if (mOfficerEffect) mOfficerEffect->SetOfficerTitle(title);
    // Read after the item has taken the title, since that decides whether it is visible; a title
    // that is no number thus hides the place too.
    mOfficePlace->SetActive(mOfficerEffect && mOfficerEffect->IsVisible());
}

void BigMapPlayerHud::SetCampIcon(int32_t campId) {
    // A camp of 0 makes no item, but is passed to an existing one: going from 2 to 0 hides both
    // the icon and its place.
    if (!mCampEffect && campId > 0) mCampEffect = AddSubitemToNode<BigMapPlayerHudCampEffect>(mCampPlace);
    if (mCampEffect) mCampEffect->ChangeCamp(campId);
    mCampPlace->SetActive(campId > 0);
}
