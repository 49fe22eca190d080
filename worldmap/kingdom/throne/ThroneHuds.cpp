/*
 * Fills the plates over thrones and turrets from the tile model given to SetModel, and leaves a
 * plate as it was if the model is of an unsuitable kind. The top plate takes the state once per
 * call, while its countdown label refreshes the name of the war's stage at each tick. The bottom
 * plate subscribes to the names of the owner and the alliance and drops those subscriptions when
 * it is bound again. Both rely on the order of EnumBigThroneState, in which whatever follows
 * OpenNoKing counts as open.
 */
#include "worldmap/kingdom/throne/ThroneHuds.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"

namespace {

TextStyleEnum StyleOfHolder(const HaveOwnerTileModel& building) {
    // Tested before the owner, so a building held without an alliance is white even if it is the
    // player's own.
    if (!building.HasAlliance()) return TextStyleEnum::White_Normal_;
    const bool isMine = building.TileOwnerType == EnumTileOwnerType::PlayerSelf ||
                        building.TileOwnerType == EnumTileOwnerType::PlayerAlliance;
    return isMine ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::New_Red_Normal_;
}

void ShowAllianceOf(const HaveOwnerTileModel& building, StyledText& label) {
    label.SetText(AsTyped(building.AllianceName));
    label.SetStyle(StyleOfHolder(building));
}

}  // namespace

// ---- the big throne ----

void BigMapBigThroneTopHud::OnBind(Binder& node) {
    node("SetTimeNode", mStatePart);
    node("SetTimeNode/TitleText", mTitleText);
    node("SetTimeNode/StageTitle", mStageTitle);
    node("SetTimeNode/TimeText", mTimeText);
    node("UnSetTimeNode", mTimeNotSetPart);
    node("UnSetTimeNode/TitleText2", mWaitingText);
}

void BigMapBigThroneTopHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<BigThroneTileModel> throne = Cast<BigThroneTileModel>(model);
    if (!throne) return;
    using enum EnumBigThroneState;
    const EnumBigThroneState state = throne->BigThroneState();
    const bool hasStages = Tuning().Switch.ItemSwitch.BigThroneOptimization;
    const bool isOpen = state > OpenNoKing;
    const bool isStaged = state == WarTime && hasStages && throne->LastSetTime > 0;  // an arena's war isn't
    // LastSetTime is in world seconds, whereas SecondStageBeginTime is in milliseconds. With a
    // LastSetTime of 1000 the plate waits at 999 but no longer at 1000, and it doesn't wait at all
    // once IsSetTime is true.
    const bool waitsForKing = state == PeaceTime && hasStages && !throne->IsSetTime &&
                              TimeHelper::GetWorldTimestampInSec() < throne->LastSetTime;
    // At most one of the two parts is shown, and neither before the opening, since waitsForKing
    // implies PeaceTime.
    mStatePart->SetActive(isOpen && !waitsForKing);
    mTimeNotSetPart->SetActive(waitsForKing);

    mWaitingText->SetText(Lang::GetString("territory_protect_label"));
    mStageTitle->SetActive(isStaged);
    // The captured Ref keeps the tile's model alive while the label ticks. hasStages stays as it
    // was at this call, but whether the player is crossing an arena is asked at each tick.
    mTimeText->OnTick = {this, [this, throne, hasStages](int32_t) {
                             if (hasStages && !User().IsCrossingArena()) ShowStage(*throne);
                         }};
    throne->State().ShowOn(*mTitleText, *mTimeText);
    // Comes after ShowOn, which is given the same label, so that red is the last style set here.
    if (isStaged) mTitleText->SetStyle(TextStyleEnum::KEL_Red_Normal_);
}

void BigMapBigThroneTopHud::ShowStage(const BigThroneTileModel& throne) {
    // Compared anew at each tick, so the text moves on to the final stage without another
    // SetModel.
    const bool isFirst = TimeHelper::GetWorldTimestampInMilliSec() < throne.SecondStageBeginTime;
    mStageTitle->SetText(Lang::GetString(isFirst ? "161154" : "161158"));  // "First stage", "Final stage"
}

// ---- who holds it ----

void BigMapBigThroneBottomHud::OnBind(Binder& node) {
    node("BecomingInfoImage", mNotOpenPart);
    node("KingInfoImage", mHolderPart);
    node("KingInfoImage/AllianceIcon", mAllianceIcon);
    node("KingInfoImage/KingNameText", mKingNameText);
    node("KingInfoImage/KingAllianceText", mKingAllianceText);
}

void BigMapBigThroneBottomHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<HaveOwnerTileModel> throne = Cast<HaveOwnerTileModel>(model);
    // Takes any owned tile that also has a calendar, which lets BigMapTrebuchetHud use this plate
    // for turrets unchanged.
    const auto calendar = throne ? throne->As<ThroneCalendar>() : nullptr;
    if (!calendar) return;
    // Must come before the return for unopened thrones; otherwise a change of the former tile's
    // names would still be written to this plate.
    WhileBound().Clear();
    const bool isOpen = calendar->BigThroneState() > EnumBigThroneState::OpenNoKing;
    mHolderPart->SetActive(isOpen);
    mNotOpenPart->SetActive(!isOpen && throne->TileType == EnumTileType::Throne);  // not over turrets
    if (!isOpen) return;
    // The names reach the labels through these two subscriptions alone; SetModel writes none
    // itself.
    throne->ReactiveOwnerName.Subscribe({this, [this, throne](const std::string&) { ShowHolder(*throne); }})
        .AddTo(WhileBound());
    throne->ReactiveAllianceName.Subscribe({this, [this, throne](const std::string&) { ShowAlliance(*throne); }})
        .AddTo(WhileBound());
}

void BigMapBigThroneBottomHud::ShowHolder(const HaveOwnerTileModel& throne) {
    mKingNameText->SetText(NameOfHolder(throne));
}

void BigMapBigThroneBottomHud::ShowAlliance(const HaveOwnerTileModel& throne) {
    ShowAllianceOf(throne, *mKingAllianceText);
    mAllianceIcon->SetActive(throne.HasAlliance());
    mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(throne.AllianceFlag));
}

void BigMapBigThroneBottomHudStyle::OnBind(Binder& node) {
    node("KingInfoImage/CampIcon", mCampIcon);
    node("KingInfoImage/KingNameText", mKingNameText);
    node("KingInfoImage/KingAllianceText", mKingAllianceText);
    node("KingInfoImage/CampText", mCampText);
}

// Leaves mCampIcon and mCampText untouched: they are up to the derived plate.
void BigMapBigThroneBottomHudStyle::ShowOwner(const HaveOwnerTileModel& building) {
    mKingNameText->SetText(building.HasOwner() ? AsTyped(building.OwnerName) : Lang::GetString(Lang::Nobody));
    ShowAllianceOf(building, *mKingAllianceText);
}
