#pragma once
// Bodies of small information windows.

#include "ui/core/UIButton.h"

class ItemInfo;
class StyledText;

// A titled message with one button.
class ConfirmDialogSimple : public UIItem {
public:
    void ShowView(const std::string& title, const std::string& content, const std::string& buttonText,
                  Callback<> callback);

protected:
    void OnBind(Binder& node) override;

private:
    void OnConfirm();

    Ref<StyledText> mTitle, mText;
    Ref<UIButton> mConfirmButton;
    Callback<> mOnConfirmed;
};

// Explains an item, a troop, a skill; the caller puts its card into IconNode.
class CommonObjectTipView : public UIItem {
public:
    CommonObjectTipView();
    static void ShowItemInfoSimpleAlert(const ItemInfo& info);
    void ShowView(const std::string& title, const std::string& content);
    Ptr<Node> IconNode() { return Shown(mIconPlace); }
    Ptr<Node> IconNodeStretch() { return Shown(mStretchedIconPlace); }

protected:
    void OnBind(Binder& node) override;

private:
    static Ptr<Node> Shown(const Ref<Node>& place) {  // shows it, as the caller will fill it
        place->SetActive(true);
        return place;
    }

    Ref<StyledText> mTitle, mDescription;
    Ref<Node> mIconPlace, mStretchedIconPlace;
};
