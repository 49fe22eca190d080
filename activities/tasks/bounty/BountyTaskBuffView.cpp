#include "activities/tasks/bounty/BountyTaskBuffView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/bounty/BountyTaskModels.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "ui/ViewParts.h"

namespace Bounty {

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
        mDescTxt->SetText(buff.GetName());
        mSprIcon->SetSprite(SpriteCollectionManager::GetSprite(buff.GetIconName()));
        mLblWork->SetText(works ? Lang::GetString("skill_short_label_work")
                                : Lang::GetString("skill_short_label_notwork"));
        mLblWork->SetColorOverride(works ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::None);
        mProgress->SetActive(works);
        RemoveStandaloneEffect(std::exchange(mFlash, nullptr));
        if (!works) return;

        mFlash = CreateFlash(*this, mSprIcon->GetNode());
        mTimeTxt->Pattern = Lang::GetString("challenge_attack_time");
        mTimeTxt->OnTick = {this, [this, whole = std::max(buff.GetTime(), 1)](int32_t left) {
                                mProgress->SetValue(static_cast<double>(left) / whole);
                            }};
        mTimeTxt->Until(end, {this, [this, buff] { Binding(buff); }});
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mSprIcon);
        node("Texts/m_descTxt", mDescTxt);
        node("Texts/m_progress", mProgress);
        node("Texts/m_progress/m_timeTxt", mTimeTxt);
        node("mLblWork", mLblWork);
    }

    Ref<AdvancedImage> mSprIcon;
    Ref<StyledText> mDescTxt, mLblWork;
    Ref<Slider> mProgress;
    Ref<CountdownLabel> mTimeTxt;
    Ref<UIEffectProperty> mFlash;
};

}  // namespace

void BountyTaskBuffView::Open() {
    UIManager::CreateActionBarView<BountyTaskBuffView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void BountyTaskBuffView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("buff_entrance_title"));
}

void BountyTaskBuffView::OnBind(Binder& node) { node("mTableView", mTableView); }
void BountyTaskBuffView::OnInitializeComponent() {
    ShowRows<BountyTaskBuffCell>(mTableView, BountyTaskBuffModel::All());
}

}  // namespace Bounty
