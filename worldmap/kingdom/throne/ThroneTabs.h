#pragma once
// The tabs of the throne's window, which is their only user.

#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/ThroneViews.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace Kingdom {

inline WorldMapThroneController& TheThrone() { return Systems().WorldMap()->ThroneController(); }
inline const KindomOfficerModel& TheKingdom() { return TheThrone().KindomOfficerModel; }
bool HasNewRules();  // several kingdoms fight for a throne, in two stages, and its king has a treasury and decrees

// ---- the tabs, and pages of tabs ----
template <class Tab>
Ref<BigThroneTab> MakeTab() {
    return Make<Tab>();
}
Ref<BigThroneTab> KingTab();
Ref<BigThroneTab> CaptainTab();  // the offices
Ref<BigThroneTab> PresentsPage();
Ref<BigThroneTab> TreasuryPage();
Ref<BigThroneTab> AnnouncementTab();
Ref<BigThroneTab> BuffAndOfficeBuffTab();

// Two pages under a bar of tabs. By the older rules there is only the first.
class PagedTab : public BigThroneTab {
public:
    using MakePage = Ref<BigThroneTab> (*)();
    PagedTab(const char* firstTitle, MakePage first, const char* secondTitle, MakePage second);
    void Fill() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const char* mTitles[2];
    MakePage mMake[2];
    Ref<BigThroneTab> mPages[2];
    Ref<StyledTabView> mTabs;
    Ref<Node> mContent;
    int mShownPage = 0;
};

void ShowOfficeCard(const OfficeConfigLine& office, bool isKing);  // its holder, or the way to appoint one
void ShowKingCard();
void ShowNameChange();     // of the kingdom
void ShowWarTimeChoice();  // when the next war begins
std::vector<std::string> EffectsOf(const OfficeConfigLine& office);

// An office with its holder, in a list.
class OfficeRow : public UIItem {
protected:
    void OnBind(Binder& node) override;
    void ShowOffice(const OfficeConfigLine& office);

    Ptr<OfficersModel> mHolder;
    Ref<UIPlayerHead> mPlayerHead;

private:
    Ref<Node> mPunishmentGround;
    Ref<AdvancedImage> mRowIcon;
    Ref<StyledText> mEffectText, mOfficeText, mHolderText;
};

}  // namespace Kingdom
