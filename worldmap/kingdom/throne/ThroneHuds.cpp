#include "worldmap/kingdom/throne/ThroneHuds.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"

namespace {

// Once its time is over the tile comes anew, with its next state.
void ShowTimeLeft(CountdownLabel& label, const Ref<BaseTileModel>& tile, int64_t seconds) {
    label.Write = &TimeSpec::SecondsToTimeString;
    label.Label()->GetNode()->SetActive(seconds > 0);
    if (seconds <= 0) return label.Stop();
    label.For(static_cast<double>(seconds),
              [tile] { tile->ParentSystem.DataController().SendGetSingleTileDataCommand(tile->Location()); });
}

}  // namespace

// ---- the big throne ----

void BigMapBigThroneTopHud::OnBind(Binder& node) {
    node("SetTimeNode", _SetTimeNode);
    node("SetTimeNode/TitleText", mTitleText);
    node("SetTimeNode/StageTitle", mStageTitle);
    node("SetTimeNode/TimeText", mTimeText);
    node("UnSetTimeNode", _UnSetTimeNode);
    node("UnSetTimeNode/TitleText2", mTitleText2);
}

void BigMapBigThroneTopHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<BigThroneTileModel> throne = Cast<BigThroneTileModel>(model);
    if (!throne) return;
    using enum EnumBigThroneState;
    const EnumBigThroneState state = throne->BigThroneState();
    const bool hasStages = Systems().Player()->DataConfig.Switch.ItemSwitch.BigThroneOptimization;
    const bool isOpen = state > OpenNoKing, isWar = state == WarTime;
    const bool waitsForKing = state == PeaceTime && hasStages && !throne->IsSetTime &&
                              TimeHelper::GetWorldTimestampInSec() < throne->LastSetTime;
    _SetTimeNode->SetActive(isOpen && !waitsForKing);
    _UnSetTimeNode->SetActive(waitsForKing);

    mTitleText->SetText(Lang::GetString(isWar                ? "110085"
                                        : state == ReadyTime ? "throne_ready"
                                                             : "territory_protect_label"));
    mTitleText->SetStyle(state == PeaceTime ? TextStyleEnum::KEL_Green_Small_ : TextStyleEnum::KEL_Red_Small_);
    mTitleText2->SetText(Lang::GetString("territory_protect_label"));
    mStageTitle->GetNode()->SetActive(isWar && hasStages && throne->LastSetTime > 0);
    mTimeText->OnTick = {
        this, [this, throne, hasStages](int32_t) {
            if (!hasStages || Systems().Session()->User().IsCrossingArena()) return;
            const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
            mStageTitle->SetText(Lang::GetString(now < throne->SecondStageBeginTime ? "161154" : "161158"));
        }};
    ShowTimeLeft(*mTimeText, model, throne->LeftTime());
}

// ---- who holds it ----

void BigMapBigThroneBottomHud::OnBind(Binder& node) {
    node("BecomingInfoImage", _BecomingInfoImage);
    node("KingInfoImage", _KingInfoImage);
    node("KingInfoImage/AllianceIcon", mAllianceIcon);
    node("KingInfoImage/KingNameText", mKingNameText);
    node("KingInfoImage/KingAllianceText", mKingAllianceText);
}

void BigMapBigThroneBottomHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<HaveOwnerTileModel> throne = Cast<HaveOwnerTileModel>(model);
    const auto calendar = throne ? throne->As<ThroneCalendar>() : nullptr;
    if (!calendar) return;
    WhileBound().Clear();
    const bool isOpen = calendar->BigThroneState() > EnumBigThroneState::OpenNoKing;
    _KingInfoImage->SetActive(isOpen);
    _BecomingInfoImage->SetActive(!isOpen && throne->TileType == EnumTileType::Throne);
    if (!isOpen) return;
    throne->ReactiveOwnerName.Subscribe({this, [this, throne](const std::string&) { OwnerNameObserver(*throne); }})
        .AddTo(WhileBound());
    throne->ReactiveAllianceName.Subscribe({this, [this, throne](const std::string&) { AllianceObserver(*throne); }})
        .AddTo(WhileBound());
}

void BigMapBigThroneBottomHud::OwnerNameObserver(const HaveOwnerTileModel& throne) {
    if (!throne.HasOwner())
        mKingNameText->SetText(Lang::GetString("110090"));
    else if (throne.OccupiedServerId.empty())
        mKingNameText->SetText(throne.OwnerName);
    else
        mKingNameText->SetText(Format("#{0}  {1}", throne.OccupiedServerId, throne.OwnerName));
}

void BigMapBigThroneBottomHud::AllianceObserver(const HaveOwnerTileModel& throne) {
    const bool isMine = throne.TileOwnerType == EnumTileOwnerType::PlayerSelf ||
                        throne.TileOwnerType == EnumTileOwnerType::PlayerAlliance;
    mKingAllianceText->SetText(throne.AllianceName);
    mKingAllianceText->SetStyle(!throne.HasAlliance() ? TextStyleEnum::White_Normal_
                                : isMine              ? TextStyleEnum::New_Green_Normal_
                                                      : TextStyleEnum::New_Red_Normal_);
    mAllianceIcon->GetNode()->SetActive(throne.HasAlliance());
    mAllianceIcon->SetSprite(
        SpriteCollectionManager::GetSprite(throne.AllianceFlag.empty() ? "Allance_flay" : throne.AllianceFlag));
}

// ---- small thrones ----

void BigMapSmallThroneHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<SmallThroneTileModel> throne = Cast<SmallThroneTileModel>(model);
    if (!throne) return;
    const EnumSmallThroneInfoStatus status = throne->SmallThroneInfoStatus;
    const bool isProtected = status == EnumSmallThroneInfoStatus::Protect;
    const bool isTold = isProtected || status == EnumSmallThroneInfoStatus::Battle;
    const TextStyleEnum style = isProtected ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::New_Red_Normal_;
    mTitleText->SetText(isTold ? Lang::GetString(isProtected ? "territory_protect_label" : "110085")
                               : throne->ThroneName());
    mTitleText->SetStyle(isTold ? style : TextStyleEnum::White_Normal_);
    const int64_t left = (throne->StatusEndTime - TimeHelper::GetWorldTimestampInMilliSec()) / 1000;
    ShowTimeLeft(*mTimeText, model,
                 isTold && throne->StatusEndTime <= SmallThroneTileModel::StatusEndTimeMax ? left : 0);
}

void BigMapBigThroneBottomHudStyle::OnBind(Binder& node) {
    node("BecomingInfoImage", _BecomingInfoImage);
    node("BecomingInfoImage/BecomingInfoText", mBecomingInfoText);
    node("KingInfoImage", _KingInfoImage);
    node("KingInfoImage/CampIcon", mCampIcon);
    node("KingInfoImage/KingNameText", mKingNameText);
    node("KingInfoImage/KingAllianceText", mKingAllianceText);
    node("KingInfoImage/CampText", mCampText);
}
