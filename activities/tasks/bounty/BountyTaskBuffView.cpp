/*
 * Lists the seven possible bonuses of bounties, with a countdown on those in effect. Open creates
 * the page, and its rows come from BountyTaskBuffModel::All. Binding compares the status's end
 * time with the world time, and a row that works gets a flash, a slider and a timer. When the
 * timer ends, the row binds itself again and so turns idle.
 */
#include "activities/tasks/bounty/BountyTaskBuffView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/bounty/BountyTaskModels.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "ui/ViewParts.h"

namespace Bounty {

// The caller keeps the returned effect and takes it away with RemoveStandaloneEffect, as Binding
// does.
Ref<UIEffectProperty> CreateFlash(UIContainer& owner, Ptr<Node> node) {
    return owner.CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("uieffects/prefab/itemcubeeff.assetbundle"),
                                        "", node);
}

namespace {

class BountyTaskBuffCell : public UIItem {
public:
    void Binding(const BountyTaskBuffModel& buff) {
        const GameEffectGeneralProvider& effects = GameEffects();
        const int64_t end = Truncate64(effects.GetStatusEndTime(buff.StatusId));
        const bool works = end > TimeHelper::GetWorldTimestampInSec();
        mName->SetText(buff.GetName());
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(buff.GetIconName()));
        mState->SetText(works ? Lang::GetString("skill_short_label_work")
                              : Lang::GetString("skill_short_label_notwork"));
        mState->SetColorOverride(works ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
        mProgress->SetActive(works);
        // The old flash goes first, whether or not the bonus still works, so that binding a row
        // again neither stacks flashes nor leaves one on an idle row.
        RemoveStandaloneEffect(std::exchange(mFlash, nullptr));
        if (works) ShowTimeLeft(buff, end);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon);
        node("Texts/m_descTxt", mName);
        node("Texts/m_progress", mProgress);
        node("Texts/m_progress/m_timeTxt", mTimeLeft);
        node("mLblWork", mState);
    }

    void ShowTimeLeft(const BountyTaskBuffModel& buff, int64_t end) {
        mFlash = CreateFlash(*this, mIcon->GetNode());
        mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");
        // At least 1, since GetTime is 0 for a status without a config row and would make this a
        // division by zero. With 1800 seconds in all and 900 left, the slider stands at 0.5.
        const auto showProgress = [this, whole = std::max(buff.GetTime(), 1)](int32_t left) {
            mProgress->SetValue(static_cast<double>(left) / whole);
        };
        mTimeLeft->OnTick = {this, showProgress};
        // The callback holds its own copy of the bonus, because the reference that Binding
        // received may be gone when the countdown ends.
        mTimeLeft->Until(end, {this, [this, buff] { Binding(buff); }});
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mState;
    Ref<Slider> mProgress;
    Ref<CountdownLabel> mTimeLeft;
    Ref<UIEffectProperty> mFlash;
};

}  // namespace

void BountyTaskBuffView::Open() {
    UIManager::CreateActionBarView<BountyTaskBuffView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BountyTaskBuffView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("buff_entrance_title"));
}

void BountyTaskBuffView::OnBind(Binder& node) { node("mTableView", mBuffs); }
void BountyTaskBuffView::OnInitializeComponent() { ShowRows<BountyTaskBuffCell>(mBuffs, BountyTaskBuffModel::All()); }

}  // namespace Bounty
