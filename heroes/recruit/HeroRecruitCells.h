#pragma once
// The pages of the recruiting: a pool with its best prizes, its counter and its two draws.

#include "heroes/recruit/HeroRecruitContext.h"
#include "heroes/recruit/RecruitController.h"
#include "ui/core/UIObject.h"

class Image;

class RecruitPoolCell : public UIItem {
public:
    RecruitPoolCell();

protected:
    // The buttons of a draw of one, or of ten.
    struct Draw {
        Ref<Node> Root;
        Ref<StyledButton> Free;
        Ref<IconNumberButton> Paid;
        Ref<CountdownLabel> Countdown;

        void ShowFree(bool isFree) const;
        void CountTo(int64_t freeTime, Callback<> onEnd = nullptr) const;
    };

    void OnBind(Binder& node) override;
    virtual void OnDraw(bool isTen, bool isFree) = 0;
    virtual void OnPool() = 0;
    virtual void OnBox() = 0;
    virtual void OnLock() {}

    void ShowLook(const std::string& title, const std::string& background, const char* titleBG,
                  const char* poolButtonBG);
    void ShowCounter(bool show, int32_t times, int32_t target);
    void ShowBest(ItemPresenterInfoList prizes, bool isGray);
    void ShowLine(const std::string& text);
    void CountToEnd(int64_t endTime);  // in the line; then nothing can be drawn
    void ShowEnded();

    Draw mDraws[2];  // by isTen
    Ref<UIHotImage> mPoster;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mTime, mBoxButton, mLock;

private:
    Ref<Image> mTitleBackground, mPoolButton;
    Ref<StyledText> mTitle, mPoolButtonText, mBoxProgress;
    Ref<CountdownLabel> mEffectTimeLeft;
    Ref<Node> mPrizes, mEffect;
};

class HeroRecruitCell : public RecruitPoolCell {
public:
    void Binding(const Ref<HeroRecruitContext>& context);

private:
    void OnInitGuideObjIdentify() override;
    void OnDraw(bool isTen, bool) override { mContext->Recruit(isTen); }
    void OnPool() override;
    void OnBox() override;
    void ShowDraws();
    void ShowTimes();
    std::string BonusText() const;

    Ref<HeroRecruitContext> mContext;
};

// A pool of robots or planes.
class RecruitIntegrateCell : public RecruitPoolCell {
public:
    Callback<Ref<RecruitIntegrateModel>, bool, EnumRecruitPayType> OnRecruitBtnClicked;
    Callback<> OnRecruitTimerEndBlock;  // neither free draw is awaited any more
    void Binding(const Ref<RecruitIntegrateModel>& pool);

private:
    void OnDraw(bool isTen, bool isFree) override;
    void OnPool() override;
    void OnBox() override;
    void OnLock() override;
    void ShowRecruitBtnUI();
    void OnDrawIsFree();

    Ref<RecruitIntegrateModel> mModel;
};
