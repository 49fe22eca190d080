/*
 * Shows a player's rank and grade above a list of the values behind them, and for each value a
 * window of ways to raise it. The page asks for the model on opening and redraws on each
 * ModelChanged, so the first reply and a later claim share RefreshView. Both lists mix heading
 * rows with entry rows, and an entry row keeps its model for the tap. That tap leads from the
 * value to the upgrade window, and from there StartJump leads out to the place where the value is
 * raised.
 */
#include "activities/battles/militaryrank/ActivityMilitaryRankMainView.h"

#include "activities/battles/militaryrank/ActivityMilitaryRank.h"
#include "activities/battles/militaryrank/MilitaryRanks.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "airforce/core/planes/AirplaneControl.h"
#include "app/localization/Lang.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/views/CrazyRobot3DView.h"
#include "config/general/BuildingTables.h"
#include "config/general/ResearchTables.h"
#include "engine/text/Utf.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroListMgr.h"
#include "player/profile/LordDetailConfigProvider.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace MilitaryRank {

namespace {

// ---- where a value can be raised ----

// The heading of a kind, such as heroes or planes.
class ActivityMilitaryUpgradeyCell : public UIItem {
public:
    void Binding(EnumMilitaryJump kind) {
        // The kind's number is part of the text's key: Hero, which is 1, reads
        // ranktest_jumpname_1.
        mTitle->SetText(Lang::GetString(Format("ranktest_jumpname_{0}", static_cast<int32_t>(kind))));
    }

private:
    void OnBind(Binder& node) override { node("m_lblTitle", mTitle); }

    Ref<StyledText> mTitle;
};

// One way to raise a value. A hero's card, a robot's model and a flat picture share the icon's
// place, and at most one of them is shown.
class ActivityMilitaryUpgradeyEntryCell : public UIItem {
public:
    // Switches all three views on or off each time, so the cell may be bound again to a jump of
    // another kind.
    void Binding(const Ref<MilitaryRankJumpModel>& jump) {
        mJump = jump;
        const EnumMilitaryJump kind = jump->MilitaryJumpType;
        mHero->SetActive(kind == EnumMilitaryJump::Hero);
        mRobot->SetActive(kind == EnumMilitaryJump::Robot);
        const std::string picture = PictureOf(*jump);
        mPicture->SetActive(!picture.empty());
        mPicture->SetHotImageId(picture);
        mName->SetText(NameOf(*jump));
        // Param1 is a hero's or a robot's id for these kinds alone, so the two views are filled
        // under the same condition that shows them.
        if (kind == EnumMilitaryJump::Hero) ShowHero(TypeExtension::ToInt(jump->Param1));
        if (kind == EnumMilitaryJump::Robot) mRobot->ShowRobot(jump->Param1);
    }

private:
    void OnBind(Binder& node) override {
        node("Icon3D/mHero", mHero)("Icon3D/mRobot", mRobot)("Icon3D/HotIcon", mPicture)("mlblName", mName);
        // Reads mJump at the tap, so it follows the latest Binding.
        node("Jump", [this] { mJump->StartJump(); });
    }

    // Empty for heroes and robots, which have models.
    static std::string PictureOf(const MilitaryRankJumpModel& jump) {
        // Used for research and buildings; a plane's picture is named by the text of Param1, so
        // "7" gives airplane_7.
        const int32_t id = TypeExtension::ToInt(jump.Param1);
        switch (jump.MilitaryJumpType) {
            case EnumMilitaryJump::Airplane: return "airplane_" + jump.Param1;
            case EnumMilitaryJump::Science: {
                const auto research = ScienceConfig::GetDataById(id);
                // An id without a row gives no picture, and Binding then hides the image.
                return research ? std::string(research->Icon) : "";
            }
            case EnumMilitaryJump::Build: {
                const auto building = BuildingConfig::GetDataById(id);
                return building ? building->Icon() : "";
            }
            default: return "";
        }
    }

    // Unknown planes, robots, research and buildings get an empty name, so a stale id still leaves
    // a row that can be shown.
    static std::string NameOf(const MilitaryRankJumpModel& jump) {
        const int32_t id = TypeExtension::ToInt(jump.Param1);
        switch (jump.MilitaryJumpType) {
            case EnumMilitaryJump::Hero: return HeroOf(id)->Name();
            case EnumMilitaryJump::Airplane: {
                // Made just to read the name, so it doesn't matter whether he has the plane.
                const Ref<AirplaneInfo> plane = AirplaneControl::CreateAirplaneInfo(jump.Param1);
                return plane ? plane->Name() : "";
            }
            case EnumMilitaryJump::Robot: {
                const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot(jump.Param1);
                return robot ? robot->Name() : "";
            }
            case EnumMilitaryJump::Science: {
                const auto research = ScienceConfig::GetDataById(id);
                return research ? Lang::GetString(research->Name) : "";
            }
            case EnumMilitaryJump::Build: {
                const auto building = BuildingConfig::GetDataById(id);
                return building ? Lang::GetString(building->Name) : "";
            }
            default: return "";
        }
    }

    // A hero that he lacks is shown with all possible stars.
    static Ref<HeroCardInfo> HeroOf(int32_t specId) {
        // His own hero comes first, so that the card shows the stars he really has.
        Ref<HeroCardInfo> hero = OwnHeroes().TryGetHeroBySpecId(specId);
        if (!hero) {
            hero = Make<HeroCardInfo>(specId, EnumHeroDataSource::Others);
            // The highest star is asked of the card itself, so the card has to be made first.
            hero->SetStar(hero->GetMaxStar());
        }
        return hero;
    }

    void ShowHero(int32_t specId) {
        constexpr float cardSide = 100;
        // Goes through HeroOf as NameOf does, so card and name follow the same rule for a hero he
        // lacks.
        mHero->SetContext(HeroOf(specId));
        // The card takes no taps of its own here; the Jump button is the way on.
        mHero->SetClickActive(false);
        mHero->SetContextScaleSize({cardSide, cardSide});
    }

    Ref<MilitaryRankJumpModel> mJump;
    Ref<ItemPresenter> mHero;
    Ref<CrazyRobot3DView> mRobot;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName;
};

class ActivityMilitaryUpgradeView : public UIAlertBody {
public:
    // Grouped by kind, in the order in which the kinds first appear.
    void ShowView(const MilitaryRankEntryModel& entry, const std::string& title) {
        // Jumps of the kinds Hero, Build, Hero become a Hero heading with two rows, then a Build
        // heading with one. A plain sorted map would order the kinds by number and lose the order
        // of the server's list.
        OrderedMap<EnumMilitaryJump, RefList<MilitaryRankJumpModel>> byKind;
        for (const Ref<MilitaryRankJumpModel>& jump : entry.Jumps) byKind[jump->MilitaryJumpType].push_back(jump);
        RowList rows;
        for (const auto& [kind, jumps] : byKind) {
            // The heading is added before its jumps, and a kind is in the map only if it has a
            // jump, so no heading stands alone.
            rows.Add<ActivityMilitaryUpgradeyCell>(kind);
            for (const Ref<MilitaryRankJumpModel>& jump : jumps) rows.Add<ActivityMilitaryUpgradeyEntryCell>(jump);
        }
        mTitle->SetText(title);
        ShowRows(mJumps, rows);
    }

private:
    void OnBind(Binder& node) override { node("Title/txt_Title", mTitle)("m_layerContent", mJumps); }

    Ref<StyledText> mTitle;
    Ref<TableView> mJumps;
};

// ---- the values ----

// The heading of a category, with its grade.
class ActivityMilitaryRankCell : public UIItem {
public:
    void Binding(const Ref<MilitaryRankCategoryModel>& category) {
        // Picture names are in lower case while grades come as capitals: "S" gives
        // military_level_category_s.
        mCategoryRankIcon->SetHotImageId("military_level_category_" + LowerAscii(category->MilitaryCategoryScore));
        mName->SetText(Lang::GetString(Format("ranktest_category_{0}", static_cast<int32_t>(category->Category))));
    }

private:
    void OnBind(Binder& node) override { node("mCategoryRankIcon", mCategoryRankIcon)("mlblName", mName); }

    Ref<UIHotImage> mCategoryRankIcon;
    Ref<StyledText> mName;
};

class ActivityMilitaryEntryCell : public UIItem {
public:
    void Binding(const Ref<MilitaryRankEntryModel>& entry) {
        mEntry = entry;
        // The goals lie at 0.25, 0.5 and 0.75 of the bar, whatever their numbers, so the labels
        // can keep fixed places.
        mProgress->SetValue(entry->ProgressValue);
        const auto row = LorddetailsConfig::GetDataById(entry->EffectId);
        // The row decides how numbers are written, for the current value and for the goals alike.
        // Without a row all these texts are empty, but the bar and the ticks still work.
        const auto write = [&](double value) { return row ? LordDetailConfigProvider::FormatValue(*row, value) : ""; };
        mName->SetText(row ? Lang::GetString(row->Name) : "");
        mValue->SetText(write(entry->CurrentValue));
        // Runs over the labels and not over the goals, so that a stage without a goal has its text
        // cleared and its tick hidden.
        for (size_t stage = 0; stage < mGoals.size(); ++stage) {
            const bool hasStage = stage < entry->Progress.size();
            mGoals[stage]->SetText(hasStage ? write(entry->Progress[stage]) : "");
            // A tick means claimed, not just reached: a stage whose reward is still waiting has
            // none.
            mTicks[stage]->SetActive(hasStage && entry->IsClaimed(stage));
        }
    }

private:
    void OnBind(Binder& node) override {
        // Equals the number of goals that MilitaryRankEntryModel::ParseFrom keeps; the two must
        // change together, along with the layout's nodes.
        constexpr size_t stages = 3;
        // The whole row and its Go button do the same.
        node("", &ActivityMilitaryEntryCell::GoTo)("Top/Go", &ActivityMilitaryEntryCell::GoTo);
        node("Top/mlblName", mName)("Top/mlblValue", mValue)("Center/mSprProgress", mProgress);
        node("Center/mlblTip{0}", mGoals, stages)("Center/mReward{0}", mTicks, stages);
    }

    // The title is the name as this row shows it. The entry is needed just during the call, since
    // the window's rows hold the jumps by Ref.
    void GoTo() { OpenAlert<ActivityMilitaryUpgradeView>()->ShowView(*mEntry, mName->GetText()); }

    Ref<MilitaryRankEntryModel> mEntry;
    Ref<StyledText> mName, mValue;
    Ref<Slider> mProgress;
    RefList<StyledText> mGoals;
    RefList<Node> mTicks;
};

}  // namespace

// ---- the page ----

ActivityMilitaryRankMainView::ActivityMilitaryRankMainView() : mActivity(GetActivity<ActivityMilitaryRank>()) {}

void ActivityMilitaryRankMainView::Open() { UIManager::CreateActionBarView<ActivityMilitaryRankMainView>(); }

void ActivityMilitaryRankMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, mActivity->Info.DisplayName());
}

void ActivityMilitaryRankMainView::OnBind(Binder& node) {
    node("TimeNode", mTime)("TopView", mTopView)("TopView/MilitaryRankHotIcon", mRankIcon);
    node("TopView/Texts/mlblRankName", mRankName)("TopView/Texts/mlblPlayerName", mPlayerName);
    node("TopView/Texts/mlblServerDay", mServiceDays)("TopView/MilitaryTotalIcon", mGradeIcon);
    node("mGridTableView", mValues)("mlblDesc", mMaxRankHint);
    node("BottomNode/mBtnClick", mClaimButton, [this] { mActivity->SendRewardCmd(); });
    node("BottomNode/mBtnClick/mRedPoint", mRedDot);
}

void ActivityMilitaryRankMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mClaimButton->SetButtonText(Lang::GetString(Lang::ClaimIt));
    // Stays off until a reply shows that there is something to claim.
    mClaimButton->SetInteractable(false);
    mTopView->SetActive(false);  // until his rank is known
    // Subscribed before the request goes out, so its reply can't be missed.
    mActivity->ModelChanged.Subscribe({this, &ActivityMilitaryRankMainView::RefreshView}).AddTo(Disposables());
    // The activity may still hold the model of an earlier visit, but the page draws nothing from
    // it until this reply arrives.
    mActivity->SendInitCmd();
}

void ActivityMilitaryRankMainView::RefreshView() {
    const MilitaryRankModel& model = *mActivity->Model;
    mTopView->SetActive(true);
    mPlayerName->SetText(Lang::GetString("ranktest4", AsTyped(model.NickName)));  // "{0}"
    mServiceDays->SetText(Lang::GetString("ranktest5", model.ServerDay));         // "In service for {0} {0:day|days}"
    // This is MilitaryRank, while a claim passes CurrentMilitaryRank on to the player, so the page
    // may show another rank than his profile does.
    mRankName->SetText(GetMilitaryRankName(model.MilitaryRank));
    mRankIcon->SetHotImageId(GetMilitaryRankIcon(model.MilitaryRank));
    mGradeIcon->SetSprite(SpriteCollectionManager::GetSprite("military_level_" + LowerAscii(model.MilitaryTotalScore)));
    // Worked out anew from the model, so the button and its dot go off after a claim that leaves
    // nothing to take.
    mClaimButton->SetInteractable(model.HasReward());
    mRedDot->SetActive(model.HasReward());

    // At the highest rank the hint takes the place of the list; otherwise the hint's text is
    // emptied.
    mValues->SetActive(!model.IsMaxLevel);
    mMaxRankHint->SetText(model.IsMaxLevel ? Lang::GetString(115146) : "");  // "You have the highest rank."
    // The top of the page and the claim button are already up to date here, so rewards can be
    // claimed at the highest rank too.
    if (model.IsMaxLevel) return;
    RowList rows;
    for (const Ref<MilitaryRankCategoryModel>& category : model.CategoryModels) {
        // Two categories with three and two values make seven rows: a heading and three values,
        // then a heading and two. A category without values still shows its heading and grade.
        rows.Add<ActivityMilitaryRankCell>(category);
        for (const Ref<MilitaryRankEntryModel>& entry : category->MilitaryRankEntryModels)
            rows.Add<ActivityMilitaryEntryCell>(entry);
    }
    ShowRows(mValues, rows);
}

}  // namespace MilitaryRank
