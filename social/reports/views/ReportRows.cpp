/*
 * Turns the data of reports into rows, and holds the helpers for places, times and numbers that
 * the report views share. ReportRow binds the shade, the name and the value; the derived cells add
 * their pictures and fill these shared labels in their SetData methods. Whoever fills a row also
 * calls SetIndex with its position in the list, since SetData doesn't touch the shade. Cells that
 * look up a config row by id have to cope with an id that has none.
 */
#include "social/reports/views/ReportRows.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/ArmsViewTables.h"
#include "config/general/ResearchTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/NeutralPicture.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace Mail {

// ---- places, times and numbers ----

std::string PlaceText(int32_t pointId, int32_t serverId) {
    return WorldMapSpec::GetFormattedLocation(pointId, serverId, WorldMapSpec::EnumLocationFormat::Bracket);
}

// The time comes in as UTC and is shifted to local time, daylight saving included, before it is
// formatted.
std::string LocalTimeText(int64_t time) {
    return TimeHelper::GetGameSampleTimeString(static_cast<double>(TimeHelper::Utc2LocalTimeByDaylightOffset(time)));
}

// The windows are closed before the check, so even a place that can't be entered leaves the player
// on the main screen, with a toast there. With serverId 5 the map of kingdom 5 is entered; 0 or
// less falls back to the home server.
void GoToPlace(int32_t pointId, int32_t serverId, bool opensTile) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(pointId);
    WorldMapSystem& world = *Systems().WorldMap();
    const int32_t kingdom = serverId > 0 ? serverId : world.GetHomeServerId();
    UIManager::BackToUIMain();
    // The battlefield of an event that he has left. "Only those who take part can go to this battlefield."
    if (!world.NavigateController().CheckPosValid(kingdom)) return ToastOf("guildbattle_57");
    // EnterAndTap also taps the tile on arrival; the call below only moves the map there.
    if (opensTile) return world.NavigateController().EnterAndTap(kingdom, place);
    world.EnterWorldWithCheck(kingdom, place.x, place.y);
}

// The tilde marks an estimate: 1234 gives "~1,234" if rough, else "1,234". Callers add a plus
// themselves.
std::string CountText(int64_t number, bool isRough) { return (isRough ? "~" : "") + NumberText(number, "N0"); }

void ShowProfession(const Ref<AdvancedImage>& icon, int32_t profession) {
    icon->SetActive(profession > 0);
    // Profession 3 uses the sprite "agent_3". The name is built only for numbers above 0, as the
    // icon is hidden otherwise.
    if (profession > 0) icon->SetSprite(SpriteCollectionManager::GetSprite("agent_" + std::to_string(profession)));
}

Ref<Sprite> HeadNamed(const std::string& picture) {
    const Ref<Sprite> head = SpriteCollectionManager::GetSprite(picture);
    // A lookup that ends in the neutral picture counts as not found, and the common head is used
    // in its place.
    return NeutralPicture::Is(head) ? SpriteCollectionManager::GetSprite(PlayerHeadSpec::CommonHead) : head;
}

// ---- rows ----

void ReportRow::OnBind(Binder& node) { node("mSprBG", mShade)("mLblName", mName)("mLblNum", mValue); }

// Indexes count from 0, so the first, third and fifth row are shaded.
void ReportRow::SetIndex(int32_t index) { mShade->SetActive(index % 2 == 0); }

void MailDetectEffectCell::SetData(const std::string& effectDesc, const std::string& effectValue) {
    mName->SetText(effectDesc);
    mValue->SetText(effectValue);
}

void MailDetectRewardPreviewCell::OnBind(Binder& node) {
    // The base has to bind its nodes too: SetIndex and the SetData methods use the shade and the
    // labels that it sets.
    ReportRow::OnBind(node);
    node("mNodeItemPresenter", mCard)("mLblNum2", mSecondValue);
}

// A null item is allowed for the name, which is then empty, while the count is still shown.
// hasFrame changes only the border of the icon.
void MailDetectRewardPreviewCell::SetData(const Ref<ItemPresenterInfo>& item, const std::string& count, bool hasFrame) {
    constexpr Vector2 cardSize{52, 52};
    mCard->SetContext(item,
                      hasFrame ? EnumPresenterStyle::BorderIconOnlyStyle : EnumPresenterStyle::NoBorderIconOnlyStyle);
    mCard->SetContextScaleSize(cardSize);
    mName->SetText(item ? item->Name() : "");
    mValue->SetText(count);
}

void MailDetectRewardPreviewCell::SetData(const MailRewardModel& reward, bool isForcedPlunder) {
    using enum EnumRewardType;
    SetData(RewardItemFactory::CreateRewardItem(reward.Type, reward.Value, std::to_string(reward.ItemId)),
            CountText(reward.Value), /*hasFrame=*/false);
    const bool isBasicResource =
        reward.Type == R_WOOD || reward.Type == R_STONE || reward.Type == R_IRON || reward.Type == R_FOOD;
    // Only the four basic resources of a forced plunder turn green. Silver isn't among them,
    // though ReportBlocks counts it as a resource for its extras.
    if (isForcedPlunder && isBasicResource) mValue->SetStyle(TextStyleEnum::KEL_Green_W1_Normal_);
}

void MailDetectRewardPreviewCell::SetNum2Text(const std::string& text) { mSecondValue->SetText(text); }

void MailDetectArmyCell::OnBind(Binder& node) {
    ReportRow::OnBind(node);
    node("Icon/mNodeIcon", mIconPart)("Icon/mNodeIcon/mSprIcon", mIcon)("Icon/mNodeIcon/mSprLv", mLevelIcon);
    node("Icon/PlayerHead", mPlayerHead)("mSprPlayerBG", mHeadBackground);
}

void MailDetectArmyCell::SetData(const MailDetectArmsModel& arms, bool isRough) {
    // A number below 1 leaves the label blank instead of showing "0". This comes before the
    // lookup, so the number also appears for troops without a config row.
    mValue->SetText(arms.Num >= 1 ? CountText(arms.Num, isRough) : "");
    const auto row = ArmsConfig::GetDataById(arms.Id);
    mIconPart->SetActive(bool(row));
    mName->SetText(row ? Lang::GetString(row->Name) : "");
    // From here on the row is dereferenced. Without one, the icon part is hidden already and the
    // name is empty.
    if (!row) return;
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(row->GetHeadIcon()));
    RomanIconSpec::getRomanSprite(row->Level, mLevelIcon, row->IsChristmasArmy() || row->IsSpec11Army());
}

// A player uses the same cell as a kind of troops: his level stands where the number would be, as
// "Lv.30", and his head replaces the troop icon.
void MailDetectArmyCell::SetData(const MailUserInfo& player) {
    mName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(player.Abbr, player.Name)));
    mValue->SetText(Format("Lv.{0}", player.Level));
    mIconPart->SetActive(false);
    mPlayerHead->SetActive(true);
    mHeadBackground->SetActive(true);
    mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer);
}

void MailScienceInfoCell::OnBind(Binder& node) {
    ReportRow::OnBind(node);
    node("Icon/mSprIconBG", mIconFrame)("Icon/mSprIcon", mIcon);
}

void MailScienceInfoCell::SetData(const MailScienceModel& science) {
    // Research is shown without a frame. An id without a config row changes nothing in the cell.
    if (const auto row = ScienceConfig::GetDataById(science.Id))
        Show(row->Icon, "", Lang::GetString(row->Name), science.Level);
}

// The config row decides only the frame. Icon, name and level come from the model itself, so a
// strength without a row is still shown, just without a frame.
void MailScienceInfoCell::SetData(const MailSoldierStrengthModel& strength) {
    const auto row = Strengthmodelrelationships::GetLineData(strength.Id);
    std::string_view frame;
    // A missing row is treated as None and ends in the default case. The whole value is compared,
    // so only an exact match with one of the three kinds gets a frame.
    switch (row ? row->Strengthmodelrelationships_Relationshiptype_Mask : Relationshiptype_Enum::None) {
        case Relationshiptype_Enum::Attack: frame = "SoldierSkill_Att_0"; break;
        case Relationshiptype_Enum::Defense: frame = "SoldierSkill_Def_0"; break;
        case Relationshiptype_Enum::Items2: frame = "SoldierSkill_0"; break;
        default: break;
    }
    Show(strength.Icon, frame, strength.Name, strength.Level);
}

// An empty frame means none: its node is hidden and no image is requested for it. The level is
// written as a plain number, without the separators of CountText.
void MailScienceInfoCell::Show(std::string_view icon, std::string_view frame, const std::string& name, int32_t level) {
    mIconFrame->SetActive(!frame.empty());
    if (!frame.empty()) mIconFrame->SetHotImageId(std::string(frame));
    mIcon->SetHotImageId(std::string(icon));
    mName->SetText(name);
    mValue->SetText(std::to_string(level));
}

}  // namespace Mail
