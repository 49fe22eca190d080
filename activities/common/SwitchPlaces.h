#pragma once
// Two heroes, planes or pieces that take over each other's growth: a part of it, or for a higher price all.
//
//   node("mSwitch", mSwitch);                                            Ref<SwitchPanel> mSwitch, over a `switchpanel`
//   mSwitch->OnPreview = {this, &MyView::OnPreview};                     each is told whether all is taken over
//   mSwitch->OnSwitch = {this, &MyView::OnSwitch};                       he has agreed, and can pay
//   mSwitch->Show(mActivity->Terms, mLeft && mRight);
//
//   SwitchPreview::Open(title, {{showLeft, {{level, 60, 48}}}, {showRight, {{level, 10, 60}}}});

#include "city/items/views/ItemPriceButton.h"
#include "ui/alerts/UIAlertBody.h"

struct SwitchTerms {
    struct Way {
        ItemPrice Price;
        double Rate = 100;  // per cent of the other's growth that is taken over
    };

    void ParseFrom(const SFSObject& data);  // "p_id" and so on; keeps the counts that aren't told
    // What the reply to a switch tells of the price that was paid.
    static void BookPrice(const SFSObject& paid);
    const Way& Of(bool isPerfect) const { return isPerfect ? Perfect : Common; }
    bool IsUsedUp() const { return TotalTime > 0 && LeftTime < 1; }

    Way Common{.Rate = 80}, Perfect;
    int32_t LeftTime = 0, TotalTime = 0;  // switches; 0 in all: as many as he likes
};

class SwitchPanel : public UIItem {
public:
    Callback<bool> OnPreview, OnSwitch;

    void Show(const SwitchTerms& terms, bool areBothChosen);

private:
    void OnBind(Binder& node) override;
    void OnButton(bool isPerfect);

    SwitchTerms mTerms;
    bool mAreBothChosen = false;
    RefList<StyledText> mTips;
    RefList<StyledButton> mPreviews;
    std::vector<Ref<ItemPriceButton>> mSwitches;
    Ref<StyledText> mLblTip;
};

class SwitchPreview : public UIAlertBody {
public:
    struct Change {
        std::string Name;
        int32_t Now = 0, After = 0;
    };
    struct Side {
        Callback<UIContainer&, Ptr<Node>> ShowCard;  // adds it under the node
        std::vector<Change> Changes;
    };

    SwitchPreview() { SetAsset("activity"); }
    static void Open(const std::string& title, const std::vector<Side>& sides);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> txt_Title;
    Ref<Node> mSides;
};
