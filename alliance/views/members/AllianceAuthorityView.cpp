// What each rank may do: a row for each right, the leader's column first. The leader changes ticks and saves them.

#include "alliance/views/AllianceViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace {

class AllianceAuthorityCell : public UIItem {
public:
    Callback<size_t> OnToggled;  // with the index of the rank in RankAuthorities

    void SetData(const AllianceAuthorityInfo& info) {
        mName->SetText(AllianceAuthorityMgr::GetAuthorityName(info.AuthorityType));
        // The stripes follow the number of the right and not its row, so two neighbours with odd
        // numbers are both shaded.
        mShade->SetActive(static_cast<int32_t>(info.AuthorityType) % 2 == 1);
        const bool leads = Alliances::System().Authority.MyAuthorityLevel() == EnumAllianceAuthorityLevel::R5;
        for (size_t column = 0; column < mTicks.size(); ++column) {
            // The column on the screen and the index in RankAuthorities run in opposite
            // directions, so ticks and boxes are looked up by column and the data by RankIndexOf.
            const RankAuthority& rank = info.RankAuthorities[RankIndexOf(column)];
            mButtons[column]->SetActive(rank.Editable());
            mTicks[column]->SetActive(rank.Have);
            // Members see rights that the leader has added to the defaults in a paler colour.
            ImageExtension::SetAlpha(mTicks[column], leads || rank.DefaultHave ? 1 : 100 / 255.0f);
        }
    }

private:
    // If AllianceLeaderRank is 5, column 0 gives index 4 and column 4 gives index 0. The column
    // must be less than AllianceLeaderRank, or the unsigned subtraction wraps round.
    static size_t RankIndexOf(size_t column) { return AllianceLeaderRank - 1 - column; }

    void OnBind(Binder& node) override {
        node("Shade", mShade)("Name", mName)("Rank{0}/Tick", mTicks, AllianceLeaderRank);
        node("Rank{0}/Box", mButtons, AllianceLeaderRank, [this](int column) { OnToggled(RankIndexOf(column)); });
    }

    Ref<Node> mShade;
    Ref<StyledText> mName;
    RefList<Node> mButtons;
    RefList<AdvancedImage> mTicks;
};

// mSaved is the list as the server sent it last, and mShown is the copy that the ticks change.
// Save sends the difference between them, and a new list from the server replaces both.
class AllianceAuthorityView : public UIActionBarBaseView {
    static AllianceAuthorityMgr& Rights() { return Alliances::System().Authority; }
    static void ToastSaved() { ToastOf("tetrisAttributes_buildOk"); }  // "Saved."

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115904));  // "Rights of the Ranks"
    }
    void OnBind(Binder& node) override {
        node("Tips", mTip)("List", mAuthorities)("BtnSave", mSaveButton, &AllianceAuthorityView::Save);
    }

    void OnInitializeComponent() override {
        // "A tick shows what each rank may do.", "The leader can change the ticks that stand in..."
        mTip->SetText(Format("{0}\n{1}", Lang::GetString(115927), Lang::GetString(115928)));
        mSaveButton->SetActive(Rights().MyAuthorityLevel() == EnumAllianceAuthorityLevel::R5);
        Request();
    }

    void Request() { Rights().RequestAllianceAuthorityList({this, &AllianceAuthorityView::OnListed}); }

    void OnListed(const AllianceAuthorityList& list) {
        // Setting both together keeps their rows in the same order, on which the comparison in
        // Save relies. Ticks that weren't saved are lost here.
        mShown = mSaved = list;
        ShowList();
    }

    void ShowList() {
        const auto bind = [this](AllianceAuthorityCell& row, const AllianceAuthorityInfo& info, int index) {
            row.SetData(info);
            // The callback is set along with the data, so a row that now shows another right also
            // toggles that one.
            row.OnToggled = {this, [this, index](size_t rank) { Toggle(index, rank); }};
        };
        ShowRows<AllianceAuthorityCell>(mAuthorities, mShown, bind);
    }

    void Toggle(int index, size_t rank) {
        // A reference into mShown, so the flip changes the list itself. The server learns nothing
        // of it before Save.
        bool& isAllowed = mShown.at(index).RankAuthorities[rank].Have;
        isAllowed = !isAllowed;
        ShowList();
    }

    void Save() {
        AllianceAuthorityList changed;
        // Rows are compared by index and by Have alone. A tick that was set and removed again
        // makes no difference and isn't sent, while a changed right is sent with the flags of all
        // its ranks.
        for (size_t i = 0; i < mShown.size(); ++i)
            if (!std::ranges::equal(mShown[i].RankAuthorities, mSaved[i].RankAuthorities, {}, &RankAuthority::Have,
                                    &RankAuthority::Have))
                changed.push_back(mShown[i]);
        // With nothing to send he gets the same answer as after a real save, without a request.
        if (changed.empty()) return ToastSaved();
        Rights().RequestSaveAuthorityConfigs(changed, {this, &AllianceAuthorityView::OnSaved});
    }

    void OnSaved(bool isSaved) {
        // After a failure mShown keeps his ticks and mSaved the old ones, so pressing the button
        // again sends the same changes.
        if (!isSaved) return;
        ToastSaved();
        // mSaved isn't changed here. It takes the new state when the requested list arrives in
        // OnListed.
        Request();
    }

    AllianceAuthorityList mSaved, mShown;
    Ref<StyledText> mTip;
    Ref<TableView> mAuthorities;
    Ref<Node> mSaveButton;
};

}  // namespace

void AllianceSystem::ShowAllianceAuthorityView() { Alliances::OpenView<AllianceAuthorityView>(); }
