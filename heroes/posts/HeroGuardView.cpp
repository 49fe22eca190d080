/*
 * Shows the guard posts of one area, the heroes on them and the effects they bring, and lets the
 * player change who stands there. ShowDepartmentInfo does the whole redraw: it makes an area the
 * current one in mGuardHandler and reads guards and effects back from there, so tabs, research and
 * successful requests all end in it. Pressing an open post leads through CommonHeroChangeView to a
 * request, and the posts are redrawn when OnGuardResponse reports success. A locked post points to
 * the research that opens it.
 */
#include "heroes/posts/HeroGuardView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/research/ScienceSystem.h"
#include "config/general/ResearchTables.h"
#include "config/guide/GuideTables.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/posts/CommonHeroChangeView.h"
#include "heroes/posts/HeroSeat.h"
#include "heroes/views/HeroCardHelper.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"

namespace {

// The tabs are made in this order.
constexpr std::array guardTabs{EnumHeroGuradArea::AREA_ATTACK, EnumHeroGuradArea::AREA_TECHNOLOGY,
                               EnumHeroGuradArea::AREA_DEFENSE, EnumHeroGuradArea::AREA_ECONOMICS};

// The enum's number is part of the key here, and of the icon's name in ShowArea, so the areas
// can't be renumbered without renaming both.
std::string TitleOfArea(EnumHeroGuradArea area) {
    return Lang::GetString(Format("big_tile_title_{0}", static_cast<int32_t>(area)));
}

// An area, with the stars of each of its guards.
class HeroGuardTab : public UIItem {
public:
    void ShowArea(EnumHeroGuradArea area, bool isCurrent, Callback<> onPress) {
        // The current tab gets no callback, as its area is already on show.
        mOnPress = isCurrent ? nullptr : std::move(onPress);
        mAreaIcon->SetHotImageId(Format("icon_guard_area_{0}", static_cast<int32_t>(area)));
        mTitle->SetText(TitleOfArea(area));
        mShade->SetActive(!isCurrent);
        const HeroCards guards = HeroSources::Heroes().GuardEffectProvider.GetGuardHeroes(area);
        for (size_t i = 0; i < mStars.size(); ++i) {
            // The parent is switched, so that what surrounds the number disappears with it. With
            // two guards the first two places are shown and the other two hidden; the check below
            // also keeps the index inside the list.
            mStars[i]->GetNode()->Parent()->SetActive(i < guards.size());
            if (i < guards.size()) mStars[i]->SetText(std::to_string(guards[i]->Star()));
        }
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { mOnPress(); });
        node("mSprArea", mAreaIcon)("mLblTitle", mTitle)("mLayerBlack", mShade);
        node("mLayerHeroes/Star{0}/Number", mStars, 4);
    }

    Callback<> mOnPress;
    Ref<UIHotImage> mAreaIcon;
    Ref<StyledText> mTitle;
    RefList<StyledText> mStars;
    Ref<Node> mShade;
};

class HeroGuardAdditionCell : public UIItem {
public:
    // A value of 5% with 2% from research becomes "+5%(+2%)", or "+5%(-2%)" for the reward time.
    // Without a part from research there are no brackets.
    void Binding(const HeroOneSkillValue& line) {
        const std::string& byTech = line.DisplaySkillTechAddValue;
        // Research shortens the time between rewards, so its part gets a minus; the value itself still has a plus.
        const char* sign = line.SkillAddType == SkillAddType::Type_CollectReward ? "-" : "+";
        mName->SetText(line.Name);
        mValue->SetText("+" + line.FormatValue + (byTech.empty() ? "" : Format("({0}{1})", sign, byTech)));
    }

private:
    void OnBind(Binder& node) override { node("txtName", mName)("txtValue", mValue); }

    Ref<StyledText> mName, mValue;
};

}  // namespace

void HeroGuardView::Open() {
    UIManager::CreateActionBarView<HeroGuardView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}
void HeroGuardView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45217); }

void HeroGuardView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("hero_guard_text"));
}

void HeroGuardView::OnBind(Binder& node) {
    node("mLayerMenu", mTabs)("mLayerAreaTitle/mLblAreaTitle", mAreaTitle);
    // Locked posts are bound too, since they stay visible and react to a press.
    node("mLayerGuardHero/CardPos{0}", mGuards, HeroGuardHandler::MaxSlotNum);
    node("mLayerGuardAddition/mAdditionTableView", mEffects);
    node("mLayerGuardAddition/mLblNoHeroTip", mEmptyHint);
}

// Draws the first area and keeps the screen up to date. The handler asks for the current area when
// the event arrives, so the player stays on the tab he has reached by then.
void HeroGuardView::OnInitializeComponent() {
    // The lesson mans a post of the area that it finds open, so one of his heroes needs a skill for that.
    ShowDepartmentInfo(HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_Guard)
                           ? EnumHeroGuradArea::AREA_ECONOMICS
                           : EnumHeroGuradArea::AREA_ATTACK);
    // A research that ends may open a post.
    Systems()
        .Science()
        ->ScienceModelChangedObserver
        .Subscribe({this, [this](Ptr<ScienceModel>) { ShowDepartmentInfo(mGuardHandler->CurrentDepartment()); }})
        .AddTo(Disposables());
}

void HeroGuardView::ShowDepartmentInfo(EnumHeroGuradArea area) {
    // Has to come first: the lists of guards and effects below are asked for without naming an
    // area, and follow the one set here.
    mGuardHandler->SetCurrentDepartment(area);
    ShowItems<HeroGuardTab>(mTabs, guardTabs, [&](HeroGuardTab& tab, EnumHeroGuradArea areaOfTab) {
        // The area is captured by value because the callback is used long after this call has
        // ended.
        tab.ShowArea(areaOfTab, areaOfTab == area, {this, [this, areaOfTab] { ShowDepartmentInfo(areaOfTab); }});
    });
    mAreaTitle->SetText(TitleOfArea(area));

    const HeroCards guards = mGuardHandler->BehaviorDataProvider->GetSelectedHeroList();
    const int32_t openPosts = HeroGuardHandler::GetUnlockHeroGuardSlotNum(area);
    for (int i = 0; i < std::ssize(mGuards); ++i) {
        // Posts open from the front: with two open, places 0 and 1 accept a hero and the later
        // ones lead to OnLockedPost.
        const bool isOpen = i < openPosts;
        ShowHeroSeat(*mGuards[i], guards, i, isOpen);
        // The hero is read from the post at the press, while isOpen is fixed when the listener is
        // made. Each redraw sets new listeners, so a post opened by research reacts properly
        // afterwards.
        const auto onClick = [this, isOpen](Ptr<ItemPresenter> post) {
            if (isOpen)
                OnPost(Cast<HeroCardInfo>(post->GetContext()));
            else
                OnLockedPost();
        };
        mGuards[i]->SetClickListener({this, onClick});
    }
    ShowRows<HeroGuardAdditionCell>(mEffects, mGuardHandler->GetCurrentGuardEfffectValueList());
    mEmptyHint->SetActive(guards.empty());
}

// The guard is null for a free post. CheckHeroes then lets the window open only if the provider
// has a usable hero, and otherwise asks with the text built here, which names the area.
void HeroGuardView::OnPost(const Ref<HeroCardInfo>& guard) {
    AbsHeroBehaviorDataProvider& provider = *mGuardHandler->BehaviorDataProvider;
    // "None of your free heroes has a skill for {0}. Recruit one?"
    const std::string nobody = Lang::GetString(119045, TitleOfArea(mGuardHandler->CurrentDepartment()));
    if (!CommonHeroChangeView::CheckHeroes(provider, guard, nobody)) return;
    const Ref<CommonHeroChangeView> change = CommonHeroChangeView::Open(*this, provider, guard);
    // This just sends the request; the hero stays on the screen until the answer comes.
    const auto relieve = [this](Ref<HeroCardInfo> old) {
        HeroGuardHandler::DoRemoveFromGuardArea(old->UUID, {this, &HeroGuardView::OnGuardResponse});
    };
    change->OnConfirmEvent = {this, &HeroGuardView::OnHeroChosen};
    change->OnDemountEvent = {this, relieve};
}

void HeroGuardView::OnHeroChosen(Ref<HeroCardInfo> old, Ref<HeroCardInfo> chosen) {
    // A replaced guard hands his place to the new one. For a free post the handler names an idle
    // place, as the pressed one isn't passed along; -1 means that there is none.
    const int32_t post = old ? old->StationIndex : mGuardHandler->GetIdleGuardSlotId();
    // Confirming without a choice sends nothing, so the present guard remains. The UUID of the old
    // guard goes along with the new one, so a swap is a single request.
    if (chosen && post != -1)
        mGuardHandler->DoGarrison2GuardArea(post, chosen->UUID, old ? old->UUID : "",
                                            {this, &HeroGuardView::OnGuardResponse});
}

void HeroGuardView::OnGuardResponse(bool isDone) {
    // After a failure the posts are left as they are. On success the area is asked for again,
    // because the player may have changed tabs while waiting.
    if (isDone) ShowDepartmentInfo(mGuardHandler->CurrentDepartment());
}

void HeroGuardView::OnLockedPost() {
    const auto research = HeroGuardHandler::GetNeedScience2UnlockAreaSlot(mGuardHandler->CurrentDepartment());
    // No research to point to means that the press has no effect.
    if (!research) return;
    // The id is copied into the callback, which runs after this method has returned.
    const auto goThere = [id = research->Id] {
        // Goes back to the main screen before the jump, so the research isn't opened on top of
        // this view.
        UIManager::BackToUIMain();
        ScienceListJumper(id).Goto();
    };
    UIManager::CreateConfirmAlert(Lang::GetString("garrision_unlock_science", Lang::GetString(research->Name)), goThere,
                                  Lang::GetString(Lang::Research));
}
