/*
 * Shows what a draw has brought, in two ways. The detail view sorts a list into heroes, each with
 * its skills, and other things, then sizes its scroll area to fit them. The other view shows a
 * single thing beside a button with the price of a draw. Both are opened through a static Open,
 * which fills them, and neither draws by itself: the button for another draw calls back to the
 * opener.
 */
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
        // The table has four colours, so the sort value must not exceed 3. As 0 stands for two
        // cases, IsHeroC tells a real C from an unknown quality.
        mQualityFrame->SetColor(quality > 0 || hero->Config.IsHeroC() ? frames[quality] : Color{1, 1, 1, 1});
        mName->SetText(hero->Name());
        mHeroCard->SetContext(hero);
        mHeroCard->SetContextScaleSize({124, 124});
        mHeroCard->SetClickActive(false);
        if (!hero->Skill) return;
        const auto skills = hero->Skill->GetBaseSkill();
        // Four skills at 85 take 340 and five at 67 take 335, so a fifth fits in about the same
        // width, gaps aside.
        const bool fitsAtFullSize = skills.size() <= 4;
        Recruiting::ShowCards(*this, mSkills, skills, fitsAtFullSize ? 85 : 67);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprQualityFrame", mQualityFrame);
        node("mNodeHeroCard", mHeroCard);
        node("Texts/mLblHeroName", mName);
        node("Texts/mStackSkills", mSkills);
    }

    Ref<Image> mQualityFrame;
    Ref<ItemPresenter> mHeroCard;
    Ref<StyledText> mName;
    Ref<Node> mSkills;
};

}  // namespace

// Taps beside the view don't close it, so a result isn't lost by a stray finger. The caller sets
// OnRecruitAgain on the returned view.
Ref<HeroRecruitResultDetailView> HeroRecruitResultDetailView::Open(const ItemPresenterInfoList& list) {
    const auto view = OpenAlert<HeroRecruitResultDetailView>();
    view->SetRecruitResult(list);
    view->Alert()->SetClickBGClose(false);
    return view;
}

void HeroRecruitResultDetailView::OnBind(Binder& node) {
    const std::string content = "Content/mLayerScrollView/Viewport/Content/";
    node("Content/mLayerScrollView", mScrollView);
    node(content + "mLayerTitle1", mHeroesTitle);
    node(content + "mLayerHeroDetails", mHeroes);
    node(content + "mLayerTitle2", mOthersTitle);
    node(content + "mLayerPiece", mOthers);
    node("Bottom/mBtnRecruit", mRecruitButton, [this] { OnRecruitAgain(); });
    node("Bottom/mBtnConfirm", mConfirmButton, [this] { CloseAlert(); });
}

// The type of each thing decides its group, and within a group the order of the draw is kept.
void HeroRecruitResultDetailView::SetRecruitResult(const ItemPresenterInfoList& list) {
    HeroCards heroes;
    ItemPresenterInfoList others;
    for (const Ref<ItemPresenterInfo>& thing : list)
        if (const auto hero = Cast<HeroCardInfo>(thing))
            heroes.push_back(hero);
        else
            others.push_back(thing);
    ShowItems<HeroRecruitTenResultDetailCell>(mHeroes, heroes);
    const auto bindThing = [](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& thing) {
        card.SetContext(thing);
        card.SetContextScaleSize({96, 96});
        if (thing->IsShowSelect) card.PresentAsSelected();
    };
    ShowItems<ItemCardWithNumber>(mOthers, others, bindThing);

    mHeroesTitle->SetActive(!heroes.empty());
    mHeroes->SetActive(!heroes.empty());
    // The second title only separates the groups, so without heroes the things stand there
    // untitled.
    mOthersTitle->SetActive(!heroes.empty() && !others.empty());
    // As high as one hero and two rows of things need; more is scrolled to.
    constexpr float sTitleBarHeight = 55, sHeroDetailCellHeight = 176, thingsHeight = 240, marginHeight = 16;
    // One hero alone needs 55 + 176 + 16 = 247. With other things it is 231 + 55 + 240 = 526, and
    // things alone take 240. Several heroes without things get 231 + 240 = 471, the extra room
    // being for the further heroes.
    const float height = (heroes.empty() ? 0 : sTitleBarHeight + sHeroDetailCellHeight) +
                         (mOthersTitle->IsActive() ? sTitleBarHeight : 0) +
                         (!others.empty() || heroes.size() > 1 ? thingsHeight : marginHeight);
    SetCardSize(mScrollView, {mScrollView->Size().x, height});
}

void HeroRecruitResultAnimationView::Open(const Ref<ItemPresenterInfo>& info, const HeroActivityObj& activity,
                                          Callback<> onRecruit) {
    const auto view = Recruiting::OpenScreen<HeroRecruitResultAnimationView>();
    // Stored before he can tap the button, whose handler calls it without a check.
    view->mOnRecruit = std::move(onRecruit);
    view->mCard->SetContext(info);
    view->mCard->SetContextScaleSize({150, 150});
    const bool isTen = activity.Kind.Pays == HeroPoolKind::Payment::TenOnly;
    Recruiting::SetIconNumberButtonInfo(*view->mRecruitButton,
                                        activity.Kind.IsOfEvent() ? "" : Recruiting::DrawLabel(isTen),
                                        activity.One.ItemId, activity.One.Count);
}

// Only the confirm button closes the view. The other one just runs the callback, so closing is
// left to whoever opened it.
void HeroRecruitResultAnimationView::OnBind(Binder& node) {
    node("nodeHeroCard", mCard);
    node("NodeButtons/mBtnConfirm", [this] { Close(); });
    node("NodeButtons/mBtnRecruit", mRecruitButton, [this] { mOnRecruit(); });
}
