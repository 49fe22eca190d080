#pragma once
// Sends a gift with a letter: one item pays for it, and another one of the bag is the gift.

#include "ui/bars/UIActionBarBaseView.h"
#include "ui/items/ItemPresenterInfo.h"

class ItemCardWithNumber;

namespace Chat {
class PlayerChooseListView;
struct PlayerChooseListViewCellModel;
}  // namespace Chat

namespace Mail {

class MailWriteView : public UIActionBarBaseView {
public:
    static void Open(int32_t itemId, const std::string& toName, const std::string& uid);  // both may be empty

    // The names of those whom he chose, cut when they are long.
    static std::string NamesOf(const RefList<Chat::PlayerChooseListViewCellModel>& players);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void ShowView(int32_t itemId, const std::string& toName, const std::string& uid);
    void RefreshGift();
    bool IsForAlliance() const;
    void OnClickChoosePlayer();
    void OnPlayersChosen(Ptr<Chat::PlayerChooseListView> picker,
                         const RefList<Chat::PlayerChooseListViewCellModel>& players);
    void OnGiftChosen(const Ref<ItemPresenterInfo>& gift);
    void OnClickSend();
    void Send();

    int32_t mLetterItemId = 0;             // the item that pays
    std::vector<std::string> mRecipients;  // their uids
    Ref<ItemPresenterInfo> mGift;          // its count is what he has

    Ref<InputField> mRecipientNames, mLetter;
    Ref<Node> mNoGift;
    Ref<ItemCardWithNumber> mGiftCard;
    Ref<StyledText> mGiftName, mLettersLeft;
    Ref<StyledButton> mSendButton;
};

}  // namespace Mail
