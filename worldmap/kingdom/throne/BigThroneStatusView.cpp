// The throne's window (ThroneViews.h), and tabs with two pages (ThroneTabs.h).

#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

namespace {

// What the king hands out: presents, and resources from the treasury.
Ref<BigThroneTab> GiftTab() {
    // Hands over the two functions themselves and no finished pages: PagedTab calls each one when
    // its page is first shown.
    return Make<Kingdom::PagedTab>("popup_title_gift", &Kingdom::PresentsPage, "throneopt_tab_treasury",
                                   &Kingdom::TreasuryPage);
}

// One row of the table below. Make is a plain function pointer, so the table can be constexpr, and
// a tab is built no earlier than FillTab needs it.
struct ThroneTabKind {
    const char *Title, *Caption;  // of the window and of its button
    Ref<BigThroneTab> (*Make)();
};
// In the order of EnumBigThroneStatusType.
constexpr ThroneTabKind throneTabs[] = {{"111300", "popup_title_king", &Kingdom::KingTab},  // "Throne"
                                        {"popup_title_captain", "popup_title_captain", &Kingdom::CaptainTab},
                                        {"popup_title_gift", "popup_title_gift", &GiftTab},
                                        {"popup_title_notice", "popup_title_notice", &Kingdom::AnnouncementTab},
                                        {"popup_title_res", "throne_tab_buffs", &Kingdom::BuffAndOfficeBuffTab}};

}  // namespace

bool Kingdom::HasNewRules() { return Tuning().Switch.ItemSwitch.BigThroneOptimization; }

void BigThroneStatusView::Open(EnumBigThroneStatusType statusType) {
    const auto view = UIManager::CreateActionBarView<BigThroneStatusView>();
    // Runs SelectTab through onTabChanged, which sets mShownTab and the title. It comes before the
    // subscription, so FillTab has a valid index by the time a change is published.
    view->mMenu->Select(static_cast<int32_t>(statusType), /*force=*/true);
    Kingdom::TheThrone()
        .KindomOfficerModelSubject.Subscribe({view, &BigThroneStatusView::FillTab})
        .AddTo(view->Disposables());
    // Sent last, so that a change published by its reply already finds FillTab subscribed.
    Kingdom::TheThrone().SendKingdomOfficersCommand();
}

void BigThroneStatusView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }

void BigThroneStatusView::OnBind(Binder& node) {
    node("ContentRect", mTabPlace);
    node("MenuStack", mMenu);
    std::vector<std::string> captions;
    for (const ThroneTabKind& tab : throneTabs) captions.push_back(Lang::GetString(tab.Caption));
    mMenu->InitTabs(captions, /*initSelected=*/-1);  // Open selects one
    mMenu->onTabChanged.AddListener({this, &BigThroneStatusView::SelectTab});
}

void BigThroneStatusView::OnCLickedHelpItem() { SmallThroneRuleDescriptionView::Open(ThroneRuleType::Big); }

void BigThroneStatusView::SelectTab(int tab) {
    // The menu starts at -1, no tab, which would read before the start of throneTabs.
    if (tab < 0) return;
    // Kept even while nothing is known yet: the first FillTab that the subject triggers then
    // builds the tab chosen last.
    mShownTab = tab;
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString(throneTabs[tab].Title));
    if (mIsKnown) FillTab();
}

// Shows nothing that was known before, as that may be about another kingdom.
void BigThroneStatusView::FillTab() {
    // Judged anew at each publication. If ThroneInfo is gone again, the content is hidden, and
    // SelectTab stops filling tabs as well.
    mIsKnown = bool(Kingdom::TheKingdom().ThroneInfo);
    mTabPlace->SetActive(mIsKnown);
    if (!mIsKnown) return;  // others may publish before the first reply, and while the player moves to another kingdom
    // A reference into mTabs, so the assignment below stores the new tab there and later visits
    // reuse it.
    Ref<BigThroneTab>& shownTab = mTabs[mShownTab];
    if (!shownTab) AddSubItemInstanceToNode(shownTab = throneTabs[mShownTab].Make(), mTabPlace);
    // Tabs seen earlier stay under mTabPlace and must be hidden; those never visited are null.
    // After visits to 0 and then 3, tab 0 is inactive and 3 active.
    for (const Ref<BigThroneTab>& tab : mTabs)
        if (tab) tab->SetActive(tab == shownTab);
    // Filled at each switch and not just when made, because a hidden tab isn't told of changes.
    shownTab->Fill();
}

// ---- two pages ----

Kingdom::PagedTab::PagedTab(const char* firstTitle, MakePage first, const char* secondTitle, MakePage second)
    : mTitles{firstTitle, secondTitle}, mMake{first, second} {
    SetAsset("bigmapview/prefab/bigthronepagedtab.assetbundle");
}

void Kingdom::PagedTab::OnBind(Binder& node) {
    node("Top", mTabs);
    node("Content", mContent);
}

void Kingdom::PagedTab::OnInitializeComponent() {
    mTabs->InitTabs({Lang::GetString(mTitles[0]), Lang::GetString(mTitles[1])});
    // Under the old rules the row is hidden, which leaves the player no way to switch to the other
    // page.
    mTabs->SetActive(HasNewRules());
    mTabs->onTabChanged.AddListener({this, [this](int32_t index) {
                                         // Set before Fill, which picks the page by it.
                                         mShownPage = index;
                                         Fill();
                                     }});
}

// The same scheme as FillTab, one level down: a page is made when first shown, the other is
// hidden, and the shown one is filled again at each call, be it from the window or from a switch
// of pages.
void Kingdom::PagedTab::Fill() {
    Ref<BigThroneTab>& shownPage = mPages[mShownPage];
    if (!shownPage) AddSubItemInstanceToNode(shownPage = mMake[mShownPage](), mContent);
    for (const Ref<BigThroneTab>& page : mPages)
        if (page) page->SetActive(page == shownPage);
    shownPage->Fill();
}
