// Who holds a small throne or a turret, and for how long. The throne of the arena only leads to its history.

#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "alliance/core/AllianceModel.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/controls/PrefabContent.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/contested/ContestedTileStatusView.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

namespace {

// ---- a small throne ----

class SmallThroneStatusWindow : public ContestedTileStatusView {
public:
    SmallThroneStatusWindow() : ContestedTileStatusView("smallthronestatusview") {}

    void RequestStatus(const Ref<SmallThroneTileModel>& throne) {
        // Set before asking, because TileState and the record button both use it without a check
        // for null.
        mThrone = throne;
        Ask(throne, throne->ThroneName());
    }

private:
    void OnCLickedHelpItem() override { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Small); }

    void OnBind(Binder& node) override {
        ContestedTileStatusView::OnBind(node);
        node("Content/Buff", mBuff);
        node("Content/Buff/BuffIconImage", mBuffIcon);
        node("Content/Buff/BuffInfoText", mBuffInfoText);
        node("Content/Buff/BuffValueText", mBuffValueText);
        node("Content/RewardRect", mRewardPart);
        node("Content/RewardRect/RewardHorizontalLayoutRect", mRewards);
        // Reads mThrone at the press and not while binding, as RequestStatus sets it after the
        // window has been created.
        node("Bottom/RecordButton", [this] { ThroneHistoryKingView::Open(*mThrone); });
    }

    void Show(const SFSObject& reply) override {
        ShowKingdom(reply.EnsureGetUtfString("kingdomName"));
        ShowHolder(Holder(reply));
        ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward"));
        // This entry is no reward: it only tells what the others are worth.
        std::erase_if(rewards, [](const auto& each) { return each->RewardType == EnumRewardType::R_WORTH_GOLD; });
        // Tested after the removal above, so a reply that holds nothing but the entry for the
        // worth hides this part as well.
        mRewardPart->SetActive(!rewards.empty());
        mRewards->SetRewards(rewards, /*side=*/96, /*maxCount=*/5);
        // Hidden first, because the loop takes an active mBuff as the sign that an effect has been
        // shown. ShowBuff leaves it hidden for the id 0, and the loop then tries the next: of the
        // ids 0, 12 and 30 it shows 12. Without effects the part stays hidden.
        mBuff->SetActive(false);
        for (const SFSObject& effect : reply.GetSFSArray("effect").Objects())
            if (!mBuff->IsActive()) ShowBuff(effect);  // there is room for the first one only
    }

    // Servers may leave the throne occupied or protected after the time of that status.
    ContestState TileState() const override {
        // StatusEndTime is in world milliseconds. At exactly that time the status already counts
        // as over, and a battle with the time 0 takes the place of what the base class would
        // report.
        const bool isOver = mThrone->StatusEndTime <= TimeHelper::GetWorldTimestampInMilliSec();
        return isOver ? ContestState::Of(EnumSmallThroneInfoStatus::Battle, 0) : ContestedTileStatusView::TileState();
    }

    // The effect that the building has for the alliance that holds it.
    void ShowBuff(const SFSObject& buff) {
        // The id is sent as text, while the value below is a number. An id of 0 stands for no
        // effect.
        const int32_t id = NumberOrZero(buff.EnsureGetUtfString("effect_id"));
        const auto effect = static_cast<GameEffect>(id);
        const GameEffectGeneralProvider& effects = GameEffects();
        // Also the answer to the loop in Show, which goes on to the next effect as long as this
        // part is inactive.
        mBuff->SetActive(id != 0);
        if (id == 0) return;
        mBuffIcon->SetSprite(SpriteCollectionManager::GetSprite(effects.GetGameEffectIcon(effect)));
        mBuffInfoText->SetText(effects.GetGameEffectName(effect));
        // The value already is a percentage and isn't scaled: 15 is shown as 15%.
        mBuffValueText->SetText(Format("{0}%", buff.EnsureGetInt("effect_val")));
    }

    Ref<SmallThroneTileModel> mThrone;
    Ref<Node> mBuff, mRewardPart;
    Ref<StyledText> mBuffInfoText, mBuffValueText;
    Ref<AdvancedImage> mBuffIcon;
    Ref<RewardCardRow> mRewards;
};

// ---- a turret ----

struct TrebuchetInfoModel : ContestedTileStatusView::Holder {
    std::string Kingdom;
    int32_t MaxSoldiers = 0, CurrSoldiers = 0;
    int32_t Opt = 0, St = 0, Ret = 0, Et = 0;  // the times of the war, which its tile has, too: world seconds

    // The base class reads the holder from the same reply. Values that the reply lacks keep their
    // defaults, an empty text or 0.
    explicit TrebuchetInfoModel(const SFSObject& reply) : Holder(reply) {
        reply.Take("kingdom", Kingdom).Take("maxSoldiers", MaxSoldiers).Take("currSoldiers", CurrSoldiers);
        reply.Take("opt", Opt).Take("st", St).Take("ret", Ret).Take("et", Et);
    }
};

// Draws on two sources: the times come from the tile, at once and again with each run of the
// timer, and the holder from a reply that arrives later.
class TrebuchetInfoAlert : public UIAlertBody {
public:
    TrebuchetInfoAlert() { SetAsset("bigmapview/prefab/trebuchetinfoview.assetbundle"); }

    void ShowTurret(const Ref<TrebuchetTileModel>& trebuchet) {
        mTurret = trebuchet;
        // Hidden until ShowHolder has the reply, so that the prefab's own texts aren't taken for a
        // holder.
        mOwnerPart->SetActive(false);
        // Called directly as well, so that the first display doesn't depend on the timer. It needs
        // mTurret, which is why that is set first.
        ShowWarTime();
        // Tied to the alert's Disposables, so the timer doesn't outlive the alert whose labels it
        // writes to.
        Timer::Every(1, {this, &TrebuchetInfoAlert::ShowWarTime}).AddTo(Disposables());
        trebuchet->ParentSystem.TileDetailInfoController().RequestHolder(*trebuchet,
                                                                         {this, &TrebuchetInfoAlert::ShowHolder});
    }

private:
    void OnBind(Binder& node) override {
        node("Title/QuestionButton", [] { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Big); });
        node("TimeTitleText", mTimeTitleText);
        node("TimeValueText", mTimeValueText);
        node("OwnerRect", mOwnerPart);
        node("OwnerRect/PlayerHead", mPlayerHead);
        node("OwnerRect/Texts/OwnerNameText", mOwnerNameText);
        node("OwnerRect/Texts/Alliance", mAlliance);
        node("OwnerRect/Texts/Alliance/AllianceNameText", mAllianceNameText);
        node("OwnerRect/Texts/Alliance/AllianceIconImage", mAllianceIcon);
        node("Bottom/RecordButton", [this] {
            // "Turret"
            ThroneHistoryKingView::Open(EnumTileType::Trebuchet, mTurret->LocationId, Lang::GetString("110081"));
        });
    }

    void ShowHolder(const SFSObject& reply) {
        const TrebuchetInfoModel info(reply);
        mOwnerPart->SetActive(true);
        // An empty name means that nobody holds the turret: the text for none replaces it, and the
        // head is hidden. The alliance's part goes by its own name and not by the holder's.
        mOwnerNameText->SetText(AsTyped(info.Name.empty() ? Lang::GetString(Lang::None) : info.Name));
        mPlayerHead->SetActive(!info.Name.empty());
        mPlayerHead->SetPlayerInfo(info.Uid, info.PicVer);
        mAlliance->SetActive(!info.AllianceName.empty());
        mAllianceNameText->SetText(AsTyped(info.AllianceName));
        mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(info.AllianceIcon)));
    }

    void ShowWarTime() {
        // This is 0 while no opening is set, and negative once all the times have passed. Either
        // way the value is hidden: with the last start 10 seconds ago in peace, it is -10, and the
        // hidden label gets the text for 0.
        const int32_t secondsLeft = mTurret->LeftTime();
        mTimeValueText->SetActive(secondsLeft > 0);
        mTimeValueText->SetText(TimeSpec::SecondsToTimeString(std::max(secondsLeft, 0)));
        // Asked at each run of the timer, so the title follows the phases while the alert stays
        // open.
        switch (mTurret->BigThroneState()) {
            // "The throne isn't open yet"
            case EnumBigThroneState::NotOpen: return mTimeTitleText->SetText(Lang::GetString("110074"));
            case EnumBigThroneState::ReadyTime: return mTimeTitleText->SetText(Lang::GetString("throne_ready"));
            // "The war ends in"
            case EnumBigThroneState::WarTime: return mTimeTitleText->SetText(Lang::GetString("110071"));
            // Covers OpenNoKing and PeaceTime, for both of which LeftTime counts down to
            // StartTimeStamp, when preparations begin.
            default: return mTimeTitleText->SetText(Lang::GetString("110072"));  // "The war is prepared in"
        }
    }

    Ref<TrebuchetTileModel> mTurret;
    Ref<StyledText> mTimeTitleText, mTimeValueText, mOwnerNameText, mAllianceNameText;
    Ref<Node> mOwnerPart, mAlliance;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mAllianceIcon;
};

// ---- the arena's throne ----

class ArenaInfoAlert : public UIAlertBody {
public:
    ArenaInfoAlert() { SetAsset("bigmapview/prefab/arenainfoview.assetbundle"); }

private:
    void OnBind(Binder& node) override {
        // Captures nothing, as this alert keeps no tile and asks the server for nothing itself.
        node("Bottom/HistoryInfoButton", [] {
            Systems().Activity()->ShowActivityHistoryView(static_cast<int32_t>(EnumActivityHistoryType::ColosseoLast));
        });
    }
};

}  // namespace

// The window's class is private to this file, so callers get in through here. The window is
// created first, and then told its throne and made to ask for the status.
void SmallThroneStatusView::Open(const Ref<SmallThroneTileModel>& throne) {
    UIManager::CreateActionBarView<SmallThroneStatusWindow>()->RequestStatus(throne);
}

void TrebuchetInfoView::Open(const Ref<TrebuchetTileModel>& trebuchet) {
    // The alert has to be open, with its nodes bound, before ShowTurret, which writes to them at
    // once.
    OpenAlert<TrebuchetInfoAlert>()->ShowTurret(trebuchet);
}

void ArenaInfoView::Open() { OpenAlert<ArenaInfoAlert>(); }
