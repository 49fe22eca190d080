// The alliance's research: a tree, and a list of its super weapons.

#include "alliance/views/AllianceViewParts.h"
#include "engine/ui/PressMemory.h"
#include "player/config/DataConfigModel.h"
#include "ui/effects/ImageExtension.h"

namespace {

AllianceScienceDataProvider& AllianceResearch() { return Alliances::System().ScienceDataProvider; }

// A research in the tree, with lines to its prerequisites in the row above: the middle one goes straight up.
class AllianceScienceTreeItem : public UIItem {
public:
    // Draws one research from its model and config row. Two things are grey independently: the
    // icon until level 1 is reached, and the level's background when there is nothing to research
    // now, be it at the highest level or because CanResearch says no.
    void Binding(const Ref<AllianceScienceModel>& science) {
        mScience = science;
        mIcon->SetHotImageId(std::string(science->Config->Icon));
        mName->SetText(Lang::GetString(science->Config->Name));
        mLevel->SetText(science->LevelText());
        ImageExtension::SetGrayForUI(mIcon, science->Level < 1);
        ImageExtension::SetGrayForUI(mLevelBackground,
                                     science->IsAtMaxLevel() || !AllianceResearch().CanResearch(*science));
        ShowLines();
    }

private:
    static constexpr int32_t lineCount = 7, straightLine = 3;  // the index of the middle one

    void OnBind(Binder& node) override {
        // The line images are found by index, 0 to 6, and ShowLines relies on that order from left
        // to right.
        node("Lines/line_{0}", mLines, lineCount)("CCNode/science_icon", mIcon,
                                                  [this] { Alliances::ShowScience(mScience->ItemId); });
        node("CCNode/mSprLv", mLevelBackground)("CCNode/mSprLv/m_lvLabel", mLevel)("m_nameLabel", mName);
    }

    void ShowLines() {
        // The item may have shown another research before, so its lines go off first, ahead of the
        // return below.
        for (const Ref<AdvancedImage>& line : mLines) line->SetActive(false);
        // The weapons and the old research are no tree.
        if (mScience->IsWeapon() || !Tuning().Switch.ItemSwitch.NewAllianceScienceSwitch) return;
        for (float column : mScience->Relation) {
            const float distance = mScience->PosX - column;
            if (std::abs(distance) >= straightLine + 1) continue;
            const Ref<AdvancedImage>& line = mLines[straightLine - static_cast<int32_t>(distance)];
            // The picture depends on this research's own level, not on that of the prerequisite.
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

// One row of the table is one row of the tree, with its researches side by side.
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
        // An update redraws the tab that is open, so the player isn't sent back to the first.
        auto refresh = [this] { ShowTab(mTabs->SelectedIndex()); };
        MessageBroker::Receive<MsgAllianceUpdate>({this, refresh}).AddTo(Disposables());
        // The first tab is filled here by hand, since the listener above answers to changes of
        // tab.
        ShowTab(0);
    }

    // The index of the tab is also the index into AllianceScienceTypeList and the key for the
    // rows, so the order of the tabs must match that list.
    void ShowTab(int32_t tab) {
        const AllianceScienceDataProvider& research = AllianceResearch();
        mCount->SetActive(tab == AllianceScienceDataProvider::WeaponTab);
        mCount->SetText(
            Lang::GetString("deployed_count_text", research.AllSuperWeaponNowNum, research.AllSuperWeaponMaxNum));
        // The list of types can be shorter than the tabs. Then there is no type to show, and the
        // next MsgAllianceUpdate tries again.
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
