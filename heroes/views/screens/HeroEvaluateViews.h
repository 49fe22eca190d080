/*
 * Declares two alerts over the same HeroEvaluateModel, one to cast a vote and one to read the
 * results. The static Open of each creates the alert first, which binds its nodes, and then fills
 * them through the private SetData.
 */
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

    // A copy, since the player submits long after Open has returned.
    HeroEvaluateModel mModel;
    std::optional<bool> mRecommends;  // none: he hasn't answered yet
    Ref<StyledText> mQuestion, mPlaceholder;
    Ref<Node> mRecommendButton, mDiscourageButton;
    Ref<InputField> mInputField;
};

class HeroEvaluateResultView : public UIAlertBody {
public:
    static void Open(const HeroEvaluateModel& model) { OpenAlert<HeroEvaluateResultView>()->SetData(model); }

private:
    void OnBind(Binder& node) override;
    void SetData(const HeroEvaluateModel& model);

    Ref<StyledText> mQuestion, mRate, mVerdict, mVoteCount;
    Ref<AdvancedImage> mVerdictBackground, mVerdictIcon;
    Ref<Node> mVotesPart, mNoVotes, mNoComments, mComments;
};
