#pragma once
// Where a decoration can be got, and the question before a badge is combined.

#include "player/decorations/PersonalDecoInfo.h"
#include "ui/alerts/UIAlertBody.h"

enum class IndividuationGetView_JumpType {
    GoldExchange = 1,
    Activity,
    MonthCard,
    MonthRank_Hell,  // by kills
    MonthRank_Kill,  // by power gained, despite its name
    MonthRank_Help,  // by resources gathered, despite its name
    NewerPrivilege
};

// Up to three sources, each with a way there.
class IndividuationGetView : public UIAlertBody {
public:
    static void Open(const PersonalDecoInfo& info) { OpenAlert<IndividuationGetView>()->ShowView(*info.Config); }

private:
    void OnBind(Binder& node) override;
    void ShowView(const IndividuationConfigLine& config);
    void Goto(int row);

    std::vector<Ref<Node>> mRows, mButtons;
    std::vector<Ref<StyledText>> mSourceTexts;
    std::vector<std::vector<int32_t>> mSources;  // each a JumpType, and the id of its pack or event if it names one
    std::vector<int32_t> mPackageItems;
};

// Asks before a badge is combined.
class IndividuationActiveDlg : public UIAlertBody {
public:
    static void Open(const PersonalDecoInfo& badge, Callback<> onConfirm);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle;
    Ref<Node> mItems;
    Callback<> mConfirmCallback;
};
