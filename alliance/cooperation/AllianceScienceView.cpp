// The alliance's research: a tree, a list of its super weapons, and a page for each.

#include "alliance/views/AllianceViewParts.h"
#include "city/buildings/conditions/UpgradeCondition.h"
#include "engine/text/Parse.h"
#include "engine/ui/PressMemory.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "player/config/DataConfigModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/windows/SmallMoreDetail.h"

namespace {

using ConditionData = ScienceConditionData;

AllianceScienceDataProvider& AllianceResearch() { return Alliances::System().ScienceDataProvider; }
std::string LevelOfScience(const AllianceScienceModel& model) { return Format("{0}/{1}", model.Level, model.MaxLv); }

// ---- the page of one ----

class AllianceScienceConditionAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    explicit AllianceScienceConditionAdapter(ConditionData data)
        : DefaultUpgradeConditionItemAdapter(nullptr), mCondition(std::move(data)) {
        if (mCondition.Type == Type::ScienceCondition)
            mScience = Alliance_ScienceConfig::GetDataById(TypeExtension::ToInt(mCondition.ItemID));
    }

    std::string GetIcon() override {
        switch (mCondition.Type) {
            case Type::BuildCondition: return "territory_building_lv1";
            case Type::ScienceCondition: return mScience ? std::string(mScience->Icon) : "";
            case Type::SciencePartCondition: return "alliance_tech_icon";
            default: return "alliance_res_icon";
        }
    }
    std::string GetNameLabelText() override {
        const std::string level = " " + Lang::GetString(Lang::Level, mCondition.ItemNeed);
        if (mCondition.Type == Type::BuildCondition) return Lang::GetString(Lang::Fortress) + level;
        if (mCondition.Type == Type::ScienceCondition) return (mScience ? Lang::GetString(mScience->Name) : "") + level;
        return Format("{0:N0}/{1:N0}", mCondition.ItemHas, mCondition.ItemNeed);
    }
    EnumTextStyleColorOverride GetNameLabelColor() override { return WarnIf(!mCondition.IsReady()); }
    bool GetYesSpriteVisible() override { return mCondition.IsReady(); }
    bool GetNoSpriteVisible() override { return !mCondition.IsReady(); }
    bool GetOperationVisible() override { return false; }

private:
    using Type = ConditionData::ScienceConditionType;

    const ConditionData mCondition;
    Ptr<const Alliance_ScienceConfigLine> mScience;
};

// "1,5,0|2,8,0": an entry for each level, with its value, and 0 if that is a percentage.
SmallMoreDetailItemDataList LevelsOfScience(std::string_view information) {
    SmallMoreDetailItemDataList lines{
        {.ItemName = Lang::GetString("heroLevel_name"), .ContentList = {Lang::GetString(Lang::Bonus)}}};
    int32_t level = 0;
    for (std::string_view entry : Split(information, '|')) {
        ++level;
        const auto fields = Split(entry, ',');
        if (fields.size() < 3) continue;
        std::string value(fields[1]);
        if (TypeExtension::ToInt(fields[2]) == 0) value += "%";
        lines.push_back({.ItemName = std::to_string(level), .ContentList = {value}});
    }
    return lines;
}

class AllianceScienceUpgradeView : public UIAlertBody {
public:
    static void Open(int32_t scienceId) {
        if (const auto data = AllianceResearch().GetAllianceScienceUpViewData(scienceId))
            OpenAlert<AllianceScienceUpgradeView>()->SetUpgradeView(*data);
    }

private:
    using Change = AllianceScienceUpViewData::Change;
    struct ChangeRow {
        Ref<Node> Row, Arrow;
        Ref<StyledText> Now, Next;
    };

    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/Top/science_icon", mIcon);
        node("Content/Top/science_icon/science_lv", mLevel);
        node("Content/Top/mLblDesc", mDescription)("Content/Top/help", mHelpButton,
                                                   &AllianceScienceUpgradeView::ShowLevels);
        node("Content/Effect/Name", mEffectName)("Content/MaxNum/Name", mDeployType);
        for (const auto& [path, row] :
             {std::pair("Effect", &mEffect), {"MaxNum", &mMaxCount}, {"Range", &mRange}, {"Time", &mTime}}) {
            const std::string place = Format("Content/{0}", path);
            node(place, row->Row)(place + "/Now", row->Now)(place + "/Arrow", row->Arrow)(place + "/Next", row->Next);
        }
        node("Content/MaxNum/Name", [] { ToastOf("alliance_weapon_place_tip"); });
        node("Content/Range/Sign", [] { ToastOf("alliance_weapon_range_tip"); });
        node("Content/Time/Sign", [] { ToastOf("alliance_weapon_time_tip"); });
        node("Content/mLblMaxMsg", mMaxLevelHint)("Content/Conditions", mConditions)("Content/Conditions/List", mRows);
        node("Bottom", mBottom)("Bottom/mBtnResearch", mResearchButton, &AllianceScienceUpgradeView::Research);
    }

    void OnInitializeComponent() override {
        // Another officer may research it meanwhile, and the next level costs more.
        auto refresh = [this] {
            if (const auto data = AllianceResearch().GetAllianceScienceUpViewData(mScience->ItemId))
                SetUpgradeView(*data);
        };
        MessageBroker::Receive<MsgAllianceUpdate>({this, refresh}).AddTo(Disposables());
    }

    void SetUpgradeView(const AllianceScienceUpViewData& data) {
        mScience = data.Model;
        mTitle->SetText(data.ScienceName);
        mDescription->SetText(data.ScienceDesc);
        mLevel->SetText(LevelOfScience(*mScience));
        mIcon->SetHotImageId(std::string(mScience->Config->Icon));
        // Grey: it lacks prerequisites. In the tree, grey icons are those that aren't researched.
        ImageExtension::SetGrayForUI(mIcon, !AllianceResearch().CheckScienceCondition(*mScience));
        mHelpButton->SetActive(!mScience->Config->Information.empty());

        const bool isWeapon = mScience->IsWeapon();
        ShowChange(mEffect, mScience->HasShownEffect(), data.Effect);
        ShowChange(mMaxCount, isWeapon, data.MaxNum);
        ShowChange(mRange, isWeapon, data.Range);
        ShowChange(mTime, isWeapon, data.Time);
        mEffectName->SetText(data.EffectName);
        mDeployType->SetText(data.DeployType);

        const bool hasNextLevel = !mScience->IsAtMaxLevel();
        mMaxLevelHint->SetActive(!hasNextLevel);
        mConditions->SetActive(hasNextLevel);
        mBottom->SetActive(hasNextLevel);
        if (hasNextLevel) SetUpCondition();
    }

    void ShowChange(const ChangeRow& row, bool isShown, const Change& change) {
        const bool changes = !mScience->IsAtMaxLevel() && change.Now != change.Next;
        row.Row->SetActive(isShown);
        row.Now->SetText(change.Now);
        row.Next->SetText(change.Next);
        row.Next->SetActive(changes);
        row.Arrow->SetActive(changes);
    }

    void SetUpCondition() {
        const auto conditions = AllianceResearch().GetScienceConditionDataList(mScience->ItemId);
        mResearchButton->SetInteractable(std::ranges::all_of(conditions, &ConditionData::IsReady));
        RefList<IUpgradeConditionItemAdapter> rows;
        for (const ConditionData& condition : conditions)
            rows.push_back(Make<AllianceScienceConditionAdapter>(condition));
        ShowRows<CommonUpgradeCellItem>(mRows, rows);
    }

    void Research() {
        const bool isNormal = mScience->Config->Tab == static_cast<int32_t>(AllianceScienceType::Normal);
        const EnumAllianceAuthority needed =
            isNormal ? EnumAllianceAuthority::ResearchTerritoryBuff : EnumAllianceAuthority::ResearchSuperWeapon;
        if (!Alliances::May(needed)) return UIManager::CreateCommonIconToast(Lang::GetString(Lang::NoRight));
        Alliances::System().DataHandler.SendResearchNewAllianceScience(mScience->ItemId);
    }

    void ShowLevels() {
        OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})
            ->SetData(Lang::GetString(mScience->Config->Name), LevelsOfScience(mScience->Config->Information));
    }

    Ref<AllianceScienceModel> mScience;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mTitle, mLevel, mDescription, mEffectName, mDeployType;
    ChangeRow mEffect, mMaxCount, mRange, mTime;
    Ref<Node> mHelpButton, mMaxLevelHint, mConditions, mBottom;
    Ref<TableView> mRows;
    Ref<StyledButton> mResearchButton;
};

// ---- the tabs ----

// A research in the tree, with lines to its prerequisites in the row above: the middle one goes straight up.
class AllianceScienceTreeItem : public UIItem {
public:
    void Binding(const Ref<AllianceScienceModel>& science) {
        mScience = science;
        mIcon->SetHotImageId(std::string(science->Config->Icon));
        mName->SetText(Lang::GetString(science->Config->Name));
        mLevel->SetText(LevelOfScience(*science));
        ImageExtension::SetGrayForUI(mIcon, science->Level < 1);
        ImageExtension::SetGrayForUI(mLevelBackground,
                                     science->IsAtMaxLevel() || !AllianceResearch().CanResearch(*science));
        ShowLines();
    }

private:
    static constexpr int32_t lineCount = 7, straightLine = 3;  // the index of the middle one

    void OnBind(Binder& node) override {
        node("Lines/line_{0}", mLines, lineCount)("CCNode/science_icon", mIcon,
                                                  [this] { AllianceScienceUpgradeView::Open(mScience->ItemId); });
        node("CCNode/mSprLv", mLevelBackground)("CCNode/mSprLv/m_lvLabel", mLevel)("m_nameLabel", mName);
    }

    void ShowLines() {
        for (const Ref<AdvancedImage>& line : mLines) line->SetActive(false);
        // The weapons and the old research are no tree.
        if (mScience->IsWeapon() || !Tuning().Switch.ItemSwitch.NewAllianceScienceSwitch) return;
        for (float column : mScience->Relation) {
            const float distance = mScience->PosX - column;
            if (std::abs(distance) >= straightLine + 1) continue;
            const Ref<AdvancedImage>& line = mLines[straightLine - static_cast<int32_t>(distance)];
            line->SetActive(true);
            Alliances::ShowIcon(line, mScience->Level < 1 ? "keji_fengexian" : "keji_fengexian2");
        }
    }

    Ref<AllianceScienceModel> mScience;
    std::vector<Ref<AdvancedImage>> mLines;
    Ref<UIHotImage> mIcon;
    Ref<AdvancedImage> mLevelBackground;
    Ref<StyledText> mLevel, mName;
};

class AllianceScienceTreeListItem : public UIItem {
public:
    void Binding(const AllianceScienceItemData& row) { ShowItems<AllianceScienceTreeItem>(Root(), row.ScienceList); }
};

class AllianceScienceTreeView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("alliance_science_text"));
    }

    void OnBind(Binder& node) override {
        node("mTab", mTabs)("mLblCount", mCount)("mList", mSciences)("mLblHint", mHint)("mLblEmpty", mEmptyHint);
    }

    void OnInitializeComponent() override {
        // "Research", "Super Weapons"
        mTabs->InitTabs({Lang::GetString("alliance_science_tab_1"), Lang::GetString("alliance_science_tab_2")});
        mTabs->onTabChanged.AddListener({this, &AllianceScienceTreeView::ShowTab});
        auto refresh = [this] { ShowTab(mTabs->SelectedIndex()); };
        MessageBroker::Receive<MsgAllianceUpdate>({this, refresh}).AddTo(Disposables());
        ShowTab(0);
    }

    void ShowTab(int32_t tab) {
        const AllianceScienceDataProvider& research = AllianceResearch();
        mCount->SetActive(tab == AllianceScienceDataProvider::WeaponTab);
        mCount->SetText(
            Lang::GetString("deployed_count_text", research.AllSuperWeaponNowNum, research.AllSuperWeaponMaxNum));
        if (tab >= std::ssize(research.AllianceScienceTypeList)) return;
        const auto type = Alliance_Science_TypeConfig::GetDataById(research.AllianceScienceTypeList[tab]);
        mHint->SetText(type ? Lang::GetString(type->Desc) : "");
        const auto rows = research.GetAllianceScienceItemDataList(tab);
        ShowRows<AllianceScienceTreeListItem>(mSciences, rows);
        mEmptyHint->SetActive(rows.empty());
    }

    Ref<StyledTabView> mTabs;
    Ref<StyledText> mCount, mHint;
    Ref<TableView> mSciences;
    Ref<Node> mEmptyHint;
};

}  // namespace

void AllianceSystem::ShowAllianceScienceView() { Alliances::OpenView<AllianceScienceTreeView>(); }
