#pragma once
// The report's pages, in the frame of events or above everything for another player's report, and the envelope in which
// it comes.

#include "activities/kingdom/anniversaryreport/AnniversaryReport.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/windows/CommonEmptyBaseView.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace AnniversaryReports {

class AnniversaryReportView : public UIItem {
public:
    AnniversaryReportView();

    void SetUid(const std::string& uid, const std::string& fullName);
    void ShowShareTitle();  // whose report it is; a press opens it

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void OnPages(const AnniversaryReport::Pages& pages);
    void GotoIdx(int32_t index);
    void ShowReward(const AnniversaryReportModel& page);
    bool IsOwn() const;

    const Ref<AnniversaryReport> mActivity;
    AnniversaryReport::Pages mPages;
    std::string mOwnerUid;
    int32_t mShownPage = 0, mFurthestPage = 0;
    std::optional<int32_t> mMusicId;  // set while the city's music is paused

    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mBackground, mPoster;
    Ref<Node> mScrollView, mRewardPart, mShareButton, mLeftButton, mRightButton, mPresentWaits, mSharePart;
    Ref<StyledText> mReport, mOwnerName;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
};

class OtherAnniversaryReportView : public CommonEmptyBaseView {
public:
    static void Open(const std::string& uid, const std::string& fullName);

private:
    void OnInitializeComponent() override;
};

class AnniversaryReportDlg : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnClickEnvelope();

    Ref<Node> mClosed, mOpened;
    SerialDisposable mEnd;
};

}  // namespace AnniversaryReports
