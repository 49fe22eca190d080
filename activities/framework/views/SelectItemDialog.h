#pragma once
// Lets the player choose among some things. If he chooses more than he may, his oldest choice is dropped.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class ItemCardWithNumber;

class SelectItemDialog : public UIAlertBody {
public:
    using Keys = std::vector<int32_t>;
    using Choices = std::vector<std::pair<int32_t, Ref<ItemPresenterInfo>>>;

    // The callback gets the keys in the order of choosing. It isn't called if he doesn't confirm.
    static void Open(Choices data, Callback<Keys> callback, Keys selected = {}, int32_t needSelectCount = 1,
                     int32_t maxSelectCount = 1);

private:
    void OnBind(Binder& node) override;
    void ShowChoices();
    void OnSelectItem(int32_t key);
    void ShowSelection();
    void OnClickConfirm();

    Ref<Node> mContent;
    Ref<StyledButton> mConfirmButton;
    Choices mChoices;
    RefList<ItemCardWithNumber> mCards;
    Keys mSelectedKeys;
    int32_t mNeedSelectCount = 1, mMaxSelectCount = 1;
    Callback<Keys> mOnConfirm;
};
