#pragma once
// What a skill of the profession and a small talent have in common: the window that shows what the next level brings
// and needs. Each adds its icon and its buttons.

#include "ui/alerts/UIAlertBody.h"
#include "ui/cells/CommonUpgradeCellItem.h"

struct Information;

// A condition, met or not.
struct LordCondition {
    std::string Icon, Text;
    bool IsOk;
    std::string Count = "";
};

class LordUpgradeView : public UIAlertBody {
protected:
    struct Shown {
        std::string Name, Desc;
        std::string Effect;
        std::string NextEffect;        // empty: it is at its top
        const Information& MoreInfos;  // of a table
    };
    void ShowUpgrade(const Shown& shown);
    void ShowConditions(const std::vector<LordCondition>& musts, const std::vector<LordCondition>& options = {});

    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mTitle, mDescription, mCurrentEffect, mNextEffect;
    Ref<Node> mNeeds, mContent, mBottom, mMaxLevelHint, mConditions, mOptionsPart, mOptions;
    Callback<> mOpenMoreInfoView;
};
