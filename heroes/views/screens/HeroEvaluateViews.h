#pragma once
// A player's vote on a hero, and what all have voted.

#include "heroes/core/HeroEvaluateMgr.h"
#include "ui/alerts/UIAlertBody.h"

class HeroEvaluateView : public UIAlertBody {
public:
    static void Open(const HeroEvaluateModel& model) { OpenAlert<HeroEvaluateView>()->SetData(model); }

private:
    void OnBind(Binder& node) override;
    void SetData(const HeroEvaluateModel& model);
    void Choose(std::optional<bool> recommends);
    void OnSubmit();

    HeroEvaluateModel mModel;
    std::optional<bool> mRecommends;
    Ref<StyledText> mDesc, mInputPlaceHodle;
    Ref<Node> mRecommand, mUnRecommand;
    Ref<InputField> mInputField;
};

class HeroEvaluateResultView : public UIAlertBody {
public:
    static void Open(const HeroEvaluateModel& model) { OpenAlert<HeroEvaluateResultView>()->SetData(model); }

private:
    void OnBind(Binder& node) override;
    void SetData(const HeroEvaluateModel& model);

    Ref<StyledText> mDesc, mRecommandRate, mRecommandLevel, mVoteCount;
    Ref<AdvancedImage> mStatusBg, mStatusIcon;
    Ref<Node> mRecommandNode, mNoVoteNode, mNoCommentNode, mContentNode;
};
