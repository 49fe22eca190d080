/*
 * Shows the troops one to a row, each folding open to its soldiers and a button that sends them
 * home. Opening subscribes to the refreshed model and then sends the request; each refresh updates
 * the total and the hint for an empty list and rebuilds the rows. A tap on a row flips IsExpand
 * and builds the rows again from the same model, so what is unfolded is kept in the data and not
 * in the cells.
 */
#include "alliance/war/territory/YuanJunDetailView.h"

#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/YuanJunModel.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/march_views/TroopParts.h"

namespace {

class YuanJunDetailCell : public UIItem {
public:
    Callback<> OnClickItemBtn;

    static float HeightFor(const YuanJunDetailModel& troop) {
        constexpr float folded = 130, button = 84, ofTwoKinds = 96;
        // Soldiers stand two to a line, rounded up: 3 kinds make (3 + 1) / 2 = 2 lines, and the
        // unfolded row is 130 + 84 + 96 * 2 = 406 high.
        const size_t lines = (TroopParts::Known(troop.Soldiers).size() + 1) / 2;
        return troop.IsExpand ? folded + button + ofTwoKinds * static_cast<float>(lines) : folded;
    }

    void Binding(const Ref<YuanJunDetailModel>& troop) {
        mTroop = troop;
        mPlayerHead->SetPlayerInfo(troop->Uid, troop->PicVer);
        mPlayerName->SetText(AsTyped(troop->Name));
        mPower->SetText(Lang::GetString(Lang::PowerOf, Format("{0:N0}", troop->Power)));
        mCountText->SetText(Lang::GetString("115156", Format("{0:N0}", troop->TotalTroops)));  // "Troops: {0}"
        Alliances::TurnArrow(mArrow, troop->IsExpand);
        mSoldiers->SetActive(troop->IsExpand);
        mSendHomeButton->SetActive(troop->IsExpand);
        if (troop->IsExpand) TroopParts::ShowSoldiers(*this, mSoldiers, troop->Soldiers);
    }

private:
    void OnBind(Binder& node) override {
        // Looks up the member at each tap, as ShowList sets the callback only when it fills the
        // row.
        node("head_node", [this] { OnClickItemBtn(); });
        node("head_node/mPlayerHead", mPlayerHead)("head_node/m_arrow", mArrow)("m_soldierNode", mSoldiers);
        node("head_node/Texts/m_playerName", mPlayerName)("head_node/Texts/m_powerTxt", mPower);
        node("head_node/Texts/m_numTxt", mCountText);
        // The uuid is read at the click, so it is that of the troop bound last.
        node("m_sendHomeBtn", mSendHomeButton,
             [this] { Alliances::System().HelpCtrl.SendAlRefReturnCommand(mTroop->Uuid); });
    }

    Ref<YuanJunDetailModel> mTroop;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mPlayerName, mPower, mCountText;
    Ref<Node> mArrow, mSoldiers, mSendHomeButton;
};

}  // namespace

void YuanJunDetailView::Open() { Alliances::OpenView<YuanJunDetailView>(); }

void YuanJunDetailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("133169"));  // "Reinforce"
}

void YuanJunDetailView::OnBind(Binder& node) {
    node("Top/m_numTxt", mCountText)("m_tip", mEmptyHint)("m_infoList", mTroops);
}

void YuanJunDetailView::OnInitializeComponent() {
    AllianceHelpCtrl& help = Alliances::System().HelpCtrl;
    // Comes before the request, so that a refresh it brings can't be missed.
    help.RefreshYuanJunModel.Subscribe({this, &YuanJunDetailView::UpdateDetailView}).AddTo(Disposables());
    help.SendAllianceRallyListCommand();
}

void YuanJunDetailView::UpdateDetailView(const Ref<YuanJunModel>& model) {
    mCountText->SetText(Format("{0:N0}/{1:N0}", model->Forces, Alliances::System().HelpCtrl.GetMaxYuanJunNum()));
    mEmptyHint->SetActive(model->YuanJunList.empty());
    ShowList(model);
}

void YuanJunDetailView::ShowList(const Ref<YuanJunModel>& model) {
    RowList rows;
    for (const Ref<YuanJunDetailModel>& troop : model->YuanJunList) {
        // Holds its own references to the model and the troop, since it runs long after this call
        // is over. It rebuilds the whole list because the height of the row changes too.
        const auto unfold = [this, model, troop] {
            troop->IsExpand = !troop->IsExpand;
            ShowList(model);
        };
        rows.Add<YuanJunDetailCell>([this, troop, unfold](YuanJunDetailCell& row) {
                row.OnClickItemBtn = {this, unfold};
                row.Binding(troop);
            })
            .Height(YuanJunDetailCell::HeightFor(*troop));
    }
    ShowRows(mTroops, rows);
}
