/*
 * Lists the gifts that he received and those that he sent, each on a tab of its own. The dialog
 * requests nothing: both lists must already be in the activity's model, as they are when
 * ShowHistory opens it. A row makes its text from the gift's kind and direction, and a tap on a
 * card's row opens that card for reading.
 */
#include "activities/games/newyearinteract/NewYearInteractHistoryDialog.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearinteract/NewYearInteractCardDialog.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/Links.h"

namespace NewYearInteract {

namespace {

class NewYearInteractHistoryCell : public UIItem {
public:
    void Binding(const NewYearInteractHistoryModel& data, int32_t dataIndex) {
        // Kept for the tap, which comes after this call; a row that is bound again must open its
        // new card and not the former one.
        mModel = data;
        // Rows 0, 2, 4 and so on have the background, the others don't, which makes stripes.
        mBackground->SetActive(dataIndex % 2 == 0);
        mText->SetText(TextOf(data));
    }

private:
    void OnBind(Binder& node) override {
        node("mBg", mBackground)("mLbl", mText);
        node("", [this] {
            // A snowball has no title or content, so a tap on it opens nothing.
            if (mModel.ItemType != EnumNewYearInteractItemType::SnowBall)
                NewYearInteractCardDialog::OpenToRead(mModel.Title, mModel.Content);
        });
    }

    // Empty for a kind of gift that only a newer server knows.
    static std::string TextOf(const NewYearInteractHistoryModel& gift) {
        const bool isReceived = gift.InteractType == EnumNewYearInteractType::Receive;
        // The texts for both directions take the same arguments in the same order: the time, then
        // the other player's name.
        const auto text = [&](const char* received, const char* sent) {
            return Lang::GetString(isReceived ? received : sent, gift.TimeStr, AsTyped(gift.UserName));
        };
        switch (gift.ItemType) {
            case EnumNewYearInteractItemType::SnowBall: return text("NewYearInteract_24", "NewYearInteract_25");
            case EnumNewYearInteractItemType::Card:
                return text("NewYearInteract_23", "NewYearInteract_26") + "\n" +
                       AsLink(Lang::GetString(115331));  // "Details"
        }
        return "";
    }

    NewYearInteractHistoryModel mModel;
    Ref<Node> mBackground;
    Ref<UIRichText> mText;
};

}  // namespace

NewYearInteractHistoryDialog::NewYearInteractHistoryDialog() : mActivity(GetActivity<NewYearInteractActivity>()) {}

void NewYearInteractHistoryDialog::Open() { OpenAlert<NewYearInteractHistoryDialog>(); }

void NewYearInteractHistoryDialog::OnBind(Binder& node) {
    node("TopTab", mTabs)("mTableView", mRows)("mLblTip", mEmptyHint);
}

void NewYearInteractHistoryDialog::OnInitializeComponent() {
    // "Received", "Sent"
    mTabs->InitTabs({Lang::GetString("NewYearInteract_21"), Lang::GetString("NewYearInteract_22")});
    mTabs->onTabChanged.AddListener({this, &NewYearInteractHistoryDialog::ShowTab});
    // The listener was added after InitTabs, so it can't have heard of a tab chosen in there; this
    // call fills the first one.
    ShowTab(ReceivedTab);
}

void NewYearInteractHistoryDialog::ShowTab(int32_t index) {
    const NewYearInteractModel& model = mActivity->Model;
    const std::vector<NewYearInteractHistoryModel>& gifts =
        index == ReceivedTab ? model.ReceiveHistorys : model.GiveHistorys;
    mEmptyHint->SetActive(gifts.empty());
    // Called for an empty list too, or the rows of the other tab would remain under the hint.
    ShowRows<NewYearInteractHistoryCell>(mRows, gifts);
}

}  // namespace NewYearInteract
