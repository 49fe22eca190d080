#pragma once
// Changes a name. It is checked while it is typed, here and by the server; the change is free, or costs an item or
// gold. Each kind of thing with a name has a subclass that sends its commands.

#include "net/data/SFSObject.h"
#include "ui/core/UIObject.h"

class IconNumberButton;
class InputField;
class StyledButton;
class StyledText;

class ChangeNickName : public UIItem {
public:
    static constexpr size_t MIN_CHAR_LENGTH = 2;
    static constexpr int32_t MAX_CHAR_LENGTH = 16;
    // The item that pays for it, or its price.
    struct RenameItem {
        int64_t Count = 0;
        std::string UUID;
        int32_t Gold_Price = 0;
    };

    ChangeNickName();
    void AddExistsName(const std::string& str) { mTakenNames.push_back(str); }
    void SetExamineState();  // the current name is still being reviewed, so it can't be changed

protected:
    // ---- overridden for each kind of thing ----
    virtual void InitData();  // call the base's first
    virtual std::string GetTitleName() { return ""; }
    virtual std::string GetConfirmText(bool isFree);
    virtual void SendCheckCommand(const std::string& name, Callback<SFSObject> callback) = 0;
    virtual void SendFreeCommand(const std::string& name) = 0;  // both call CommandCallBack when it is done
    virtual void SendUseItemCommand(const std::string& name, const std::string& goodUid) = 0;
    virtual void CommandCallBack();
    void IsCanChange(bool value);  // says whether it was accepted; some subclasses need no server for that

    bool mIsFree = false;
    RenameItem mRenameItem;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowPrice();
    void OnEdit();
    std::optional<std::string> FaultOf(const std::string& name) const;  // what is wrong with it
    void OnChecked(const std::string& name, int32_t check, const SFSObject& reply);
    void EnableConfirm(bool value);
    void OnConfirm();
    void PayWithGold();
    void Change();

    Ref<StyledText> mTitle, mMessage;
    Ref<InputField> mInputField;
    Ref<Node> mRefusedMark, mAcceptedMark, mReviewButton;
    Ref<IconNumberButton> mPaidConfirmButton;
    Ref<StyledButton> mConfirmButton;
    std::vector<std::string> mTakenNames;
    int32_t mLastCheck = 0;
    bool mIsAccepted = false;  // the name in the field was accepted
};
