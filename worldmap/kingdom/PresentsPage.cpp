// The presents of the king: what is left, whom he gives it, and who got something.

#include "alliance/core/AllianceCommon.h"
#include "alliance/views/AllianceViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/controllers/SearchDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/KingPickers.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheThrone;

namespace {

class BigThroneGiftItem : public UIItem {
public:
    void Binding(const Ref<KingGiftListModel>& gift) {
        ItemPresenterInfoList rewards;
        mGift = gift;
        for (const Ref<KingGiftRewardModel>& reward : gift->Rewards)
            rewards.push_back(
                RewardItemFactory::CreateRewardItem(EnumRewardType{reward->Type}, reward->Value, reward->ID));
        mRewards->SetRewards(rewards, /*side=*/88, /*maxCount=*/5);
        // Never below zero: a total of 10 with 12 used shows as 0/10, not -2/10. The conditions
        // below rely on this when they compare with 0.
        const int32_t left = std::max(gift->Total - gift->UsedCount, 0);
        mTitleText->SetText(Lang::GetString(gift->PDialogId));
        mNumberText->SetText(Format("{0}{1}/{2}", Lang::GetString("110127"), left, gift->Total));  // "Left: "
        const bool isKing = TheThrone().IsOfficerKingAndInLookSelfServer();
        // The button and the waiting text exclude each other: as left can't be negative, exactly
        // one of them is shown.
        mGiveGiftButton->SetActive(isKing && left > 0);
        mWaitText->SetActive(!isKing || left == 0);
        // Not being king comes first, so another viewer reads that only the king may give, even
        // when nothing is left. The king himself is told to wait for the next round.
        mWaitText->SetText(Lang::GetString(isKing ? "king_gift_wait_next_round" : "king_gift_only_king"));
    }

private:
    void OnBind(Binder& node) override {
        node("Top/TitleText", mTitleText);
        node("Top/NumberText", mNumberText);
        node("HorizontalLayout", mRewards);
        node("WaitLabel", mWaitText);
        // Leads through AllianceSystem to ShowKingGiftView at the end of this file, which opens
        // the choice of a player. mGift is read at the click, so it is the present bound last.
        node("GiveGiftButton", mGiveGiftButton, [this] { Alliances::System().ShowKingGiftView(mGift); });
    }

    Ref<KingGiftListModel> mGift;
    Ref<StyledText> mTitleText, mNumberText, mWaitText;
    Ref<RewardCardRow> mRewards;
    Ref<Node> mGiveGiftButton;
};

// One row of the history. The reply names the king once for the whole list, while a row is bound
// to a single value, so the name is copied into each record.
struct PresentRecord {
    std::string King;
    Ref<KingGiftHistoryListModel> Present;
};

class BigThroneGiveGiftHistoryItem : public UIItem {
public:
    void Binding(const PresentRecord& record) {
        mText->SetText(Lang::GetString(
            "110126", AsTyped(record.King),  // "{0} gave {1} the present "{2}""
            AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(record.Present->Abbr, record.Present->ToUserName)),
            Lang::GetString(record.Present->PDialogId)));
    }

private:
    void OnBind(Binder& node) override { node("Text", mText); }

    Ref<StyledText> mText;
};

class BigThroneGiveGiftHistoryView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("TableView", mTable);
        node("NoRecordText", mNoRecord);
    }

    // Asks for the records as the view starts; the table is filled when the reply comes. The hint
    // that there are none is switched in the same reply, by whether the list is empty.
    void OnInitializeComponent() override {
        const auto show = [this](const std::string& king, const RefList<KingGiftHistoryListModel>& presents) {
            std::vector<PresentRecord> records;
            for (const Ref<KingGiftHistoryListModel>& present : presents) records.push_back({king, present});
            ShowRows<BigThroneGiveGiftHistoryItem>(mTable, records);
            mNoRecord->SetActive(records.empty());
        };
        TheThrone().RequestKingGiftRecords({this, show});
    }

    Ref<TableView> mTable;
    Ref<Node> mNoRecord;
};

class BigThroneGiftView : public BigThroneTab {
public:
    // Only sends the request. The rows are built in the callback, so the table keeps what it had
    // until the reply arrives.
    void Fill() override {
        TheThrone().RequestKingGifts(
            {this, [this](const RefList<KingGiftListModel>& gifts) { ShowRows<BigThroneGiftItem>(mTable, gifts); }});
    }

private:
    void OnBind(Binder& node) override {
        node("TableView", mTable);
        node("Bottom/RecordButton", [] { OpenAlert<BigThroneGiveGiftHistoryView>()->Alert()->SetClickBGClose(false); });
    }

    Ref<TableView> mTable;
};

// ---- to whom ----

class KingGiftView : public PlayerOfKingdomPicker {
public:
    // Keeps the present before the players are shown, since OnClickCell needs its id and its name
    // once one is chosen.
    void ShowGift(const Ref<KingGiftListModel>& gift) {
        mGift = gift;
        ShowPlayers(Lang::GetString("110130", Lang::GetString(gift->PDialogId)));  // "Present: {0}"
    }

private:
    // Nothing is sent before the confirmation. The lambda holds the player by value, because it
    // runs after this call has returned and the reference may be gone by then.
    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        const auto give = [this, player] {
            TheThrone().SendKingGift(player->Uid, player->Name.Value(), mGift->PresentId);
            // The picker closes as soon as the command is sent, without waiting for a result.
            Close();
        };
        // "Give {0} the present "{1}"?"
        UIManager::CreateConfirmAlert(
            Lang::GetString("110118", AsTyped(player->Name.Value()), Lang::GetString(mGift->PDialogId)), {this, give});
    }

    Ref<KingGiftListModel> mGift;
};

}  // namespace

Ref<BigThroneTab> Kingdom::PresentsPage() { return Make<BigThroneGiftView>(); }

// Defined here although it belongs to AllianceSystem, because KingGiftView is local to this file.
void AllianceSystem::ShowKingGiftView(const Ref<KingGiftListModel>& model) {
    Alliances::OpenView<KingGiftView>()->ShowGift(model);
}
