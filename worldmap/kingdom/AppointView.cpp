// The offices that the king can give a player whom he has chosen on the map.

#include "config/combat/HeroSkillTables.h"
#include "ui/ViewParts.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheKingdom, Kingdom::TheThrone;

namespace {

// A row keeps only the id of its office. The tap reads mOfficeId when it happens, so a row bound
// again to another office reports the new one. The window sets OnSelect before it calls Binding.
class BigThroneApopointItem : public Kingdom::OfficeRow {
public:
    Callback<int32_t> OnSelect;
    void Binding(const Ptr<const OfficeConfigLine>& office, bool isSelected) {
        ShowOffice(*office);
        mOfficeId = office->Id;
        mTick->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        OfficeRow::OnBind(node);
        node("", [this] { OnSelect(mOfficeId); });
        node("Toggle/Tick", mTick);
    }

    int32_t mOfficeId = 0;
    Ref<Node> mTick;
};

// Lets the king pick an office and then give or vacate it. The choice lives in mSelected alone: a
// tap on a row or a change of tab alters it and calls Refresh, which draws the rows and the button
// again from it.
class BigThroneApopointWindow : public UIActionBarBaseView {
public:
    BigThroneApopointWindow() { SetAsset("bigmapview/prefab/bigthroneapopointview.assetbundle"); }

    void ChooseOfficeFor(const std::string& uid, bool havePosition) {
        mUid = uid;
        mHasOffice = havePosition;
        // Subscribes before it sends the command, so that the answer can't come before somebody
        // listens for it.
        TheThrone().KindomOfficerModelSubject.Subscribe({this, &BigThroneApopointWindow::Refresh}).AddTo(Disposables());
        TheThrone().SendKingdomOfficersCommand();
    }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("110069"));  // "Appoint"
    }

    void OnBind(Binder& node) override {
        node("Tab", mTab);
        node("TableView", mOffices);
        node("Bottom/ConfirmButton", mConfirmButton, &BigThroneApopointWindow::Confirm);
    }

    void OnInitializeComponent() override {
        mTab->InitTabs({Lang::GetString("110026"), Lang::GetString("110027")});  // "Honours", "Punishments"
        // The choice is dropped with the tab. Otherwise the button could act on an office that is
        // no longer in the list.
        const auto onTab = [this] {
            mSelected = 0;
            Refresh();
        };
        mTab->onTabChanged.AddListener({this, onTab});
        RefreshButton();
    }

    // The king's own office is on neither tab. The others are split by id: if FirstPunishment were
    // 20, office 19 would be an honour and office 20 a punishment.
    bool IsOnTab(const OfficeConfigLine& office) const {
        if (office.Id == OfficersModel::KingId) return false;
        const bool isPunishment = office.Id >= OfficersModel::FirstPunishment;
        return isPunishment == (mTab->SelectedIndex() == 1);
    }

    // Rows get pointers to the lines of the config, not copies. The whole list is bound again,
    // because a new choice must also take the tick from the old row.
    void Refresh() {
        std::vector<Ptr<const OfficeConfigLine>> offices;
        for (const OfficeConfigLine& office : OfficeConfig::DataList())
            if (IsOnTab(office)) offices.push_back(&office);
        const auto bind = [this](BigThroneApopointItem& row, const Ptr<const OfficeConfigLine>& office) {
            row.OnSelect = {this, [this](int32_t id) {
                                mSelected = id;
                                Refresh();
                            }};
            row.Binding(office, office->Id == mSelected);
        };
        ShowRows<BigThroneApopointItem>(mOffices, offices, bind);
        RefreshButton();
    }

    // A held office can only be vacated; nobody can hold two.
    void RefreshButton() {
        const bool isHeld = mSelected && TheKingdom().HolderOf(mSelected);
        mConfirmButton->SetButtonText(Lang::GetString(isHeld ? "110068" : "110069"));  // "Dismiss", "Appoint"
        // If the chosen player already has an office, a free one leaves the button off. A held one
        // leaves it on, since dismissing concerns its holder, whoever was chosen on the map.
        mConfirmButton->SetInteractable(mSelected && (isHeld || !mHasOffice));
    }

    // Tests in the same order as RefreshButton: a held office is vacated, and only a free one is
    // given to the player, if he has none. The window closes without waiting for an answer.
    void Confirm() {
        if (const Ptr<OfficersModel> holder = TheKingdom().HolderOf(mSelected))
            TheThrone().SendRemoveAppoint(*holder);
        else if (!mHasOffice)
            TheThrone().SendAppoint(mUid, std::to_string(mSelected));
        Close();
    }

    std::string mUid;
    bool mHasOffice = false;
    int32_t mSelected = 0;  // the office; 0: none
    Ref<StyledTabView> mTab;
    Ref<TableView> mOffices;
    Ref<StyledButton> mConfirmButton;
};

}  // namespace

void BigThroneApopointView::Open(const std::string& uid, int64_t, bool havePosition) {
    UIManager::CreateActionBarView<BigThroneApopointWindow>()->ChooseOfficeFor(uid, havePosition);
}
