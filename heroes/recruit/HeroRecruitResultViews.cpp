#include "heroes/recruit/HeroRecruitResultViews.h"

#include "heroes/core/skills/HeroSkill.h"
#include "heroes/recruit/HeroLotteryModels.h"
#include "heroes/recruit/RecruitParts.h"

namespace {

class HeroRecruitTenResultDetailCell : public UIItem {
public:
    void Binding(const Ref<HeroCardInfo>& hero) {
        static const Color frames[] = {
            {0.314f, 1, 0.263f, 1}, {0.227f, 0.753f, 1, 1}, {0.898f, 0.204f, 1, 1}, {1, 0.776f, 0, 1}};
        const int32_t quality = hero->Config.GetSortQ();  // 0: C, or unknown, which has a white frame
        mSprQualityFrame->SetColor(quality > 0 || hero->Config.IsHeroC() ? frames[quality] : Color{1, 1, 1, 1});
        mLblHeroName->SetText(hero->Name());
        mHeroCard->SetContext(hero);
        mHeroCard->SetContextScaleSize({124, 124});
        mHeroCard->SetClickActive(false);
        if (!hero->Skill) return;
        const auto skills = hero->Skill->GetBaseSkill();
        Recruiting::ShowCards(*this, mStackSkills, skills, skills.size() > 4 ? 67 : 85);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprQualityFrame", mSprQualityFrame);
        node("mNodeHeroCard", mHeroCard);
        node("Texts/mLblHeroName", mLblHeroName);
        node("Texts/mStackSkills", mStackSkills);
    }

    Ref<Image> mSprQualityFrame;
    Ref<ItemPresenter> mHeroCard;
    Ref<StyledText> mLblHeroName;
    Ref<Node> mStackSkills;
};

}  // namespace

Ref<HeroRecruitResultDetailView> HeroRecruitResultDetailView::Open(const ItemPresenterInfoList& list) {
    const auto view = OpenAlert<HeroRecruitResultDetailView>();
    view->SetRecruitResult(list);
    view->Alert()->SetClickBGClose(false);
    return view;
}

void HeroRecruitResultDetailView::OnBind(Binder& node) {
    const std::string content = "Content/mLayerScrollView/Viewport/Content/";
    node("Content/mLayerScrollView", mLayerScrollView);
    node(content + "mLayerTitle1", mLayerTitle1);
    node(content + "mLayerHeroDetails", mLayerHeroDetails);
    node(content + "mLayerTitle2", mLayerTitle2);
    node(content + "mLayerPiece", mLayerPiece);
    node("Bottom/mBtnRecruit", mBtnRecruit, [this] { OnRecruitAgain(); });
    node("Bottom/mBtnConfirm", mBtnConfirm, [this] { CloseAlert(); });
}

void HeroRecruitResultDetailView::SetRecruitResult(const ItemPresenterInfoList& list) {
    HeroCards heroes;
    ItemPresenterInfoList others;
    for (const Ref<ItemPresenterInfo>& thing : list)
        if (const auto hero = Cast<HeroCardInfo>(thing))
            heroes.push_back(hero);
        else
            others.push_back(thing);
    ShowItems<HeroRecruitTenResultDetailCell>(mLayerHeroDetails, heroes);
    const auto bindThing = [](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& thing) {
        card.SetContext(thing);
        card.SetContextScaleSize({96, 96});
        if (thing->IsShowSelect) card.PresentAsSelected();
    };
    ShowItems<ItemCardWithNumber>(mLayerPiece, others, bindThing);

    mLayerTitle1->SetActive(!heroes.empty());
    mLayerHeroDetails->SetActive(!heroes.empty());
    mLayerTitle2->SetActive(!heroes.empty() && !others.empty());
    // As high as one hero and two rows of things need; more is scrolled to.
    constexpr float sTitleBarHeight = 55, sHeroDetailCellHeight = 176, thingsHeight = 240;
    const float height = (heroes.empty() ? 0 : sTitleBarHeight + sHeroDetailCellHeight) +
                         (mLayerTitle2->IsActive() ? sTitleBarHeight : 0) +
                         (list.size() > heroes.size() || heroes.size() > 1 ? thingsHeight : 16);
    SetCardSize(mLayerScrollView, {mLayerScrollView->Size().x, height});
}

void HeroRecruitResultAnimationView::Open(const Ref<ItemPresenterInfo>& info, const HeroActivityObj& activity,
                                          Callback<> onRecruit) {
    const auto view = Recruiting::OpenScreen<HeroRecruitResultAnimationView>();
    view->mOnRecruit = std::move(onRecruit);
    view->mCardPresenter->SetContext(info);
    view->mCardPresenter->SetContextScaleSize({150, 150});
    const bool isTen = activity.Kind.Pays == HeroPoolKind::Payment::TenOnly;
    Recruiting::SetIconNumberButtonInfo(*view->mBtnRecruit,
                                        activity.Kind.IsOfEvent() ? "" : Recruiting::DrawLabel(isTen),
                                        activity.One.ItemId, activity.One.Count);
}

void HeroRecruitResultAnimationView::OnBind(Binder& node) {
    node("nodeHeroCard", mCardPresenter);
    node("NodeButtons/mBtnConfirm", [this] { Close(); });
    node("NodeButtons/mBtnRecruit", mBtnRecruit, [this] { mOnRecruit(); });
}
