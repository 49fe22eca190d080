/*
 * Shows a manual one page at a time, taken from the city's list of pages. Open picks the page that
 * suits the main building's level, and ShowPage fills the view from it: the first entry goes into
 * the large part, the rest into cells. The two buttons step from mIndex, and both the large part
 * and the cells leave the manual through GoToEntry.
 */
#include "city/operations/details/NewSoliderManualView.h"

#include "city/buildings/BuildingDataProvider.h"
#include "config/combat/ArmsTables.h"
#include "engine/text/Parse.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/ViewParts.h"

namespace {

using ManualEntry = Ptr<const New_Solider_ManualConfigLine>;

const std::vector<BuildManualModel>& ManualPages() { return City().BuildManualDict; }

// An entry without a jumper still takes the player back to the main UI.
void GoToEntry(ManualEntry entry) {
    UIManager::BackToUIMain();
    if (auto jumper = QuestGoSpec::GetJumperFromMannual(*entry)) jumper->Goto();
}

class NewSoliderManualCell : public UIItem {
public:
    void Binding(ManualEntry entry) {
        mEntry = entry;
        mTitle->SetText(Lang::GetString(entry->Name));
        mIcon->SetHotImageId(std::string(entry->Pic));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprIcon", mIcon);
        node("mLblTitle", mTitle);
        node("mBtnGoto", [this] { GoToEntry(mEntry); });
    }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mTitle;
    ManualEntry mEntry;
};

}  // namespace

void NewSoliderManualView::Open() {
    const int32_t level = City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN);
    // Pages above the level sort first, lowest first, and the others after them, highest first. At
    // level 7, pages 5, 6 and 10 give (1, -5), (1, -6) and (0, 10), so page 10 wins; at level 12,
    // (1, -10) does.
    const auto nearest = std::ranges::min_element(ManualPages(), {}, [level](const BuildManualModel& page) {
        return page.Level > level ? std::pair(0, page.Level) : std::pair(1, -page.Level);
    });
    // Without pages the search returns end(), and nothing opens.
    if (nearest != ManualPages().end())
        OpenAlert<NewSoliderManualView>()->ShowPage(static_cast<int32_t>(nearest - ManualPages().begin()));
}

void NewSoliderManualView::OnBind(Binder& node) {
    node("mLblHGLevel", mLevel);
    node("CCNode", mMain);
    node("CCNode/mSprIcon", mIcon);
    node("CCNode/Texts/mLblTitle", mTitle);
    node("CCNode/Texts/mSprRecommend", mRecommendedMark);
    node("CCNode/mBtnGoto", [this] { GoToEntry(mPage); });
    node("m_infoList/Viewport/Content", mEntries);
    node("Pages/mBtnPrev", mPreviousButton, [this] { ShowPage(mIndex - 1); });
    node("Pages/mBtnNext", mNextButton, [this] { ShowPage(mIndex + 1); });
}

void NewSoliderManualView::ShowPage(int32_t index) {
    if (index < 0 || index >= std::ssize(ManualPages())) return;
    mIndex = index;
    const BuildManualModel& page = ManualPages()[index];
    mPreviousButton->SetActive(index > 0);
    mNextButton->SetActive(index + 1 < std::ssize(ManualPages()));
    // "Opens at Command Centre level {0}"
    mLevel->SetText(Lang::GetString("artsmonster_levels_open_desc5", page.Level));

    std::vector<ManualEntry> entries;
    // Ids without a config row are left out, so a page can end up with no entries; the large part
    // is then hidden.
    for (int32_t id : ParseNumbers(page.Unlock, ','))
        if (ManualEntry entry = New_Solider_ManualConfig::GetDataById(id)) entries.push_back(entry);
    mMain->SetActive(!entries.empty());
    if (!entries.empty()) {
        mPage = entries.front();
        entries.erase(entries.begin());
        mTitle->SetText(Lang::GetString(mPage->Name));
        mIcon->SetHotImageId(std::string(mPage->Pic));
        mRecommendedMark->SetActive(mPage->Recommend != 0);
    }
    ShowItems<NewSoliderManualCell>(mEntries, entries);
}
