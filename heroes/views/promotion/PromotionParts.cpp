#include "heroes/views/promotion/PromotionParts.h"

#include "app/specs/ResourceSpec.h"
#include "engine/anim/Tween.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/skills/Skills.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardSmall.h"
#include "heroes/views/HeroMaterialCards.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/InputBarWithButton.h"
#include "ui/effects/ImageExtension.h"

// ---- rows ----

HeroPromotionInfoCell::HeroPromotionInfoCell() { SetAsset("herosystem"); }
HeroPromotionInfoCell::~HeroPromotionInfoCell() = default;

void HeroPromotionInfoCell::OnBind(Binder& node) {
    node("Icon/mPresenter", mItemPresenter)("Icon/m_sprIcon", m_sprIcon)("m_sprNew", m_sprNew);
    node("Texts/m_lblName", m_lblName)("Texts/m_lblStarDesc", m_lblStarDesc);
    node("m_layerProperty", m_layerProperty)("m_layerProperty/m_sprArrow", m_sprArrow);
    node("m_layerProperty/m_lblPropertyValue1", m_lblPropertyValue1);
    node("m_layerProperty/m_lblPropertyValue2", m_lblPropertyValue2);
}

void HeroPromotionInfoCell::OnDestroy() {
    if (mNumberAnimation) mNumberAnimation->Kill();
    UIItem::OnDestroy();
}

void HeroPromotionInfoCell::Binding(const HeroPromotionInfoCellModel& data) {
    using Tone = EnumTextStyleColorOverride;
    const Ptr<AbsSkill> skill = data.SkillInfo;
    const bool isTold = data.Style == HeroPromotionInfoCellModel::EnumStyle::StarUp,
               isLocked = skill && skill->IsLocked();
    mItemPresenter->SetActive(bool(skill));
    m_sprIcon->GetNode()->SetActive(!skill);
    mItemPresenter->SetClickListener(nullptr);
    if (skill) {
        mItemPresenter->SetContext(skill, EnumPresenterStyle::BorderIconOnlyStyle);
        mItemPresenter->SetSize(m_sprIcon->GetNode()->Size());
    } else {
        HeroCardHelper::SetSpriteName(m_sprIcon, data.IconSprite);
    }
    if (skill && skill->SkillCategory == EnumSkillCategory::SpecialDirection && data.HeroInfo)
        mItemPresenter->SetClickListener([hero = data.HeroInfo](Ptr<ItemPresenter>) {
            Systems().Hero()->ShowHeroSpecializedSkillChooseView(*hero);
        });

    m_lblName->SetText(isTold && skill ? skill->Name() : data.DisplayName);
    m_lblStarDesc->SetText(!isTold ? "" : skill ? skill->Desc() : data.CurrentValue);
    m_lblStarDesc->GetNode()->SetActive(isTold);
    m_layerProperty->SetActive(!isTold);
    m_sprNew->SetActive(skill && !isLocked && data.IsNewFlag);
    for (const Ref<StyledText>& label : {m_lblName, m_lblPropertyValue1})
        label->SetStyle(data.IsRTSAttr ? TextStyleEnum::KEL_White_Medium_ : TextStyleEnum::KEL_Green_W3_Medium_);
    m_lblStarDesc->SetStyle(data.IsRTSAttr ? TextStyleEnum::KEL_White_Small_ : TextStyleEnum::KEL_Green_W3_Small_);
    for (const Ref<StyledText>& label : {m_lblName, m_lblStarDesc, m_lblPropertyValue1})
        label->SetColorOverride(isLocked ? Tone::Gray : Tone::None);
    m_lblPropertyValue2->SetColorOverride(isLocked ? Tone::Gray : Tone::Green);

    const bool rises = !data.NextValue.empty() && data.NextValue != data.CurrentValue;
    m_sprArrow->SetActive(rises);
    m_lblPropertyValue2->GetNode()->SetActive(rises);
    ImageExtension::SetGrayForUI(m_sprArrow, isLocked);
    ShowPropertyValue(data.CurrentValue, data.NextValue);
}

void HeroPromotionInfoCell::ShowPropertyValue(const std::string& current, const std::string& next) {
    StopNumberAniamtion();
    const std::string old = m_lblPropertyValue1->GetText();
    const Callback<> showCurrent(this, [=, this] { m_lblPropertyValue1->SetText(current); });
    const Callback<> showNext(this, [=, this] { m_lblPropertyValue2->SetText(next); });
    if (!mNumberAnimatorOnOff || old.empty() || current.empty() || old == current) return showCurrent(), showNext();

    const Ptr<Node> turning = m_lblPropertyValue1->GetNode();
    mNumberAnimation = Tween::Sequence();
    mNumberAnimation->Append(Tween::Scale(turning, {1, 0, 1}, 0.5))->AppendCallback(showCurrent);
    mNumberAnimation->Append(Tween::Scale(turning, Vector3::One, 0.5));
    mNumberAnimation->AppendCallback({this, [this] { mNumberAnimatorOnOff = false; }});
    const std::optional<int32_t> to = ParseNumber<int32_t>(next);
    if (!to) return void(mNumberAnimation->AppendCallback(showNext));
    const int32_t from = ParseNumber<int32_t>(m_lblPropertyValue2->GetText()).value_or(0);
    const auto count = [this](int32_t now) { m_lblPropertyValue2->SetText(std::to_string(now)); };
    mNumberAnimation->Append(Tween::Value<int32_t>(this, from, *to, 1, {this, count}));
}

void HeroPromotionInfoCell::StopNumberAniamtion() {
    if (const Ref<TweenSequence> running = std::exchange(mNumberAnimation, nullptr)) running->Kill();
    m_lblPropertyValue1->GetNode()->SetLocalScale(Vector3::One);
}

void HeroPromotionInfoCell::OpenNumberAniamtion() { mNumberAnimatorOnOff = true; }

void HeroPromotionInfoCell::CloseNumberAniamtion() {
    mNumberAnimatorOnOff = false;
    StopNumberAniamtion();
}

// ---- the bar ----

HeroPromotionProgressBar::HeroPromotionProgressBar() { SetAsset("herosystem"); }
HeroPromotionProgressBar::~HeroPromotionProgressBar() = default;

void HeroPromotionProgressBar::OnBind(Binder& node) {
    node("Bottom", mBottomSlider)("Top", mTopSlider)("Animation", mAnimation);
    mNewColor = mTopSlider->Fill()->Get<Graphic>()->GetColor();
    mOldColor = mBottomSlider->Fill()->Get<Graphic>()->GetColor();
}

void HeroPromotionProgressBar::OnDestroy() {
    if (mLevelUpAniSequence) mLevelUpAniSequence->Kill();
    UIItem::OnDestroy();
}

void HeroPromotionProgressBar::SetValue(float oldProgress, float newProgress) {
    oldProgress > 0 ? ShowBars(oldProgress, newProgress, false) : ShowBars(newProgress, oldProgress, true);
}
void HeroPromotionProgressBar::SetFillProgress(float progress) { ShowBars(progress, 1, true); }

void HeroPromotionProgressBar::ShowBars(float top, float bottom, bool isTopNew) {
    mTopSlider->SetValue(top);
    mBottomSlider->SetValue(bottom);
    mTopSlider->Fill()->Get<Graphic>()->SetColor(isTopNew ? mNewColor : mOldColor);
    mBottomSlider->Fill()->Get<Graphic>()->SetColor(isTopNew ? mOldColor : mNewColor);
}

void HeroPromotionProgressBar::PlayGain(bool isNewLevel, float remainValue) {
    constexpr double wholeBar = 0.62;
    const Callback<float> show(this, [this](float value) { mAnimation->SetValue(value); });
    if (mLevelUpAniSequence) mLevelUpAniSequence->Kill();
    mAnimation->GetNode()->SetActive(true);
    show(0);
    mLevelUpAniSequence = Tween::Sequence();
    if (isNewLevel) mLevelUpAniSequence->Append(Tween::Value<float>(this, remainValue, 1, wholeBar, show));
    mLevelUpAniSequence->Append(Tween::Value<float>(this, 0, remainValue, remainValue * wholeBar, show))
        ->AppendInterval(0.35)
        ->AppendCallback({this, [this] { mAnimation->GetNode()->SetActive(false); }});
}

// ---- materials ----

namespace {

using MaterialStyle = HeroPromotionMaterialModel::Style;

bool IsSuperCard(const HeroPromotionMaterialModel& material) {
    const auto card = Cast<HeroExpCardInfo>(material.itemInfo);
    return card && card->IsSuperCard();
}

class HeroPromotionMaterialCard : public UIItem {
public:
    HeroPromotionMaterialCard() { SetAsset("herosystem"); }

    void Binding(const Ref<HeroPromotionMaterialModel>& material, Callback<Ptr<ItemPresenter>> onTapped) {
        mModel = material;
        mPresenter->SetContext(material->itemInfo, EnumPresenterStyle::BorderIconOnlyStyle);
        mPresenter->SetSize(HeroMaterialCard::CardSize);
        mPresenter->SetClickListener(std::move(onTapped));
        if (const auto card = mPresenter->GetItemView<HeroMaterialCard>()) card->CanComposeMaterial = true;
        if (const auto card = mPresenter->GetItemView<HeroCardSmall>()) card->SetShowLockIcon(true);
        material->itemInfo->Count.Subscribe({this, &HeroPromotionMaterialCard::UpdateDisplay}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("imgSelection", imgSelection)("mContainer", mPresenter)("lblNumber", lblNumber);
        Root()->SetName("HeroPromotionMaterialCard(Clone)");  // by which the tutorial finds it
    }

    void UpdateDisplay() {
        const int32_t owned = mModel->Owned();
        int32_t& amount = mModel->selectedAmount;
        const bool isCost = mModel->style == MaterialStyle::StarUp;
        const bool isMany = mModel->style == MaterialStyle::Armband || mModel->style == MaterialStyle::AwakeSkill;
        if (!isCost) amount = std::min(amount, owned);
        imgSelection->SetActive(!isCost && amount > 0);
        lblNumber->GetNode()->SetActive(isCost || mModel->style == MaterialStyle::AwakeSkill || owned > 1 ||
                                        Cast<HeroExpCardInfo>(mModel->itemInfo) ||
                                        Cast<HeroRankCardInfo>(mModel->itemInfo));
        const auto write = [&](int32_t number) {
            return isMany ? ResourcePresentSpec::GetFormattedResourceString(number) : std::to_string(number);
        };
        lblNumber->SetText(write(isCost ? owned : amount) + "/" + write(isCost ? amount : owned));
        lblNumber->SetColorOverride(owned < amount ? EnumTextStyleColorOverride::Warning
                                                   : EnumTextStyleColorOverride::None);
    }

    Ref<HeroPromotionMaterialModel> mModel;
    Ref<Node> imgSelection;
    Ref<ItemPresenter> mPresenter;
    Ref<StyledText> lblNumber;
};

}  // namespace

HeroPromotionMaterialsAdapter::HeroPromotionMaterialsAdapter() { SetAsset("herosystem"); }
HeroPromotionMaterialsAdapter::~HeroPromotionMaterialsAdapter() = default;

void HeroPromotionMaterialsAdapter::OnBind(Binder& node) {
    node("m_nodeMaterial", mTable)("Count/mInputBar", mInputBar)("m_lblNoMaterial", m_lblNoMaterial);
}

void HeroPromotionMaterialsAdapter::OnInitializeComponent() {
    mInputBar->SetValueChangedLisenter({this, &HeroPromotionMaterialsAdapter::Choose});
    mInputBar->Hide();
}

void HeroPromotionMaterialsAdapter::Show(const HeroPromotionMaterials& materials, const std::string& inTheirPlace) {
    mMaterials = materials;
    mCurrent = nullptr;
    mInputBar->Hide();
    m_lblNoMaterial->SetText(materials.empty() ? inTheirPlace : "");
    ShowRows<HeroPromotionMaterialCard>(
        mTable, mMaterials, [this](HeroPromotionMaterialCard& card, const Ref<HeroPromotionMaterialModel>& material) {
            card.Binding(material, {this, [=, this](Ptr<ItemPresenter> shown) { OnTapped(material, *shown); }});
        });
}

void HeroPromotionMaterialsAdapter::Refresh() {
    mTable->RefreshDisplay();
    mInputBar->SetActive(mCurrent && mCurrent->enableInputBar && mCurrent->selectedAmount > 0);
    if (!mCurrent) return;
    mInputBar->SetValueRange(0, mCurrent->Owned());
    mInputBar->SetValueFrozenCallback(mCurrent->selectedAmount);
}

HeroPromotionMaterials HeroPromotionMaterialsAdapter::GetSelectedMaterials() const {
    HeroPromotionMaterials selected = mMaterials;
    std::erase_if(selected, [](const auto& material) { return material->selectedAmount <= 0; });
    return selected;
}

void HeroPromotionMaterialsAdapter::CleanSelectedMaterials() {
    for (const Ref<HeroPromotionMaterialModel>& material : mMaterials) material->selectedAmount = 0;
    mCurrent = nullptr;
    Refresh();
}

void HeroPromotionMaterialsAdapter::OnTapped(const Ref<HeroPromotionMaterialModel>& material, ItemPresenter& card) {
    if (const auto hero = Cast<HeroCardInfo>(material->itemInfo); hero && hero->IsLockedByUser)
        return UIManager::CreateToast(Lang::GetString(164873));
    if (material->style == MaterialStyle::StarUp) return card.TriggerDefaultClick();
    if (material->enableInputBar && Cast<HeroExpCardInfo>(material->itemInfo) && CurrentHeroInfo &&
        CurrentHeroInfo->Level() >= CurrentHeroInfo->Config.GetMaxLevelWithCurStar())
        return UIManager::CreateToast(Lang::GetString("herolevel_max"));
    mCurrent = material;
    Choose(material->enableInputBar ? material->selectedAmount + 1 : material->selectedAmount < 1);
}

void HeroPromotionMaterialsAdapter::Choose(int32_t amount) {
    const Ref<HeroPromotionMaterialModel> material = mCurrent;
    if (!material) return;
    const bool isCapped = material->IsExpOverflow && !IsSuperCard(*material);
    amount = std::min(amount, isCapped ? material->selectedAmount : material->Owned());
    if (std::exchange(material->selectedAmount, amount) != amount) {
        if (amount > 0) DropWhatConflicts(*material);
        OnChanged(material);
    }
    Refresh();
}

// A card that raises a hero to its own level is used alone.
void HeroPromotionMaterialsAdapter::DropWhatConflicts(const HeroPromotionMaterialModel& chosen) {
    const char* tip = nullptr;
    for (const Ref<HeroPromotionMaterialModel>& other : GetSelectedMaterials()) {
        if (other.Raw() == &chosen || !(IsSuperCard(chosen) || IsSuperCard(*other))) continue;
        other->selectedAmount = 0;
        tip = IsSuperCard(chosen) && IsSuperCard(*other) ? "material_immediateTip2" : "material_immediateTip1";
    }
    if (tip) UIManager::CreateToast(Lang::GetString(tip));
}
