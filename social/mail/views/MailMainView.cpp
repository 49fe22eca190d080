/*
 * Lists the channels of the mailbox in two groups and opens the one that is pressed. A refresh
 * first brings the unread counts up to date, then picks the channels to show and binds a cell to
 * each. It runs whenever the view is shown and, while it is visible, whenever the controller
 * announces a change of the mails. A press leads to the channel's list or, for a special channel,
 * straight to its one mail.
 */
#include "social/mail/views/MailMainView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/ReportModels.h"
#include "ui/ViewParts.h"

namespace Mail {

namespace {

using enum EnumMailChannelID;

// The order here is the order on the screen, as RefreshView only leaves channels out.
constexpr EnumMailChannelID generalChannels[] = {CHANNELID_ALLIANCE, CHANNELID_STUDIO, CHANNELID_SYSTEM,
                                                 CHANNELID_PAY_HISTORY};
// Shown while they have mail, but the first one always.
constexpr EnumMailChannelID reportChannels[] = {
    CHANNELID_FIGHT,           CHANNELID_MONSTER,      CHANNELID_RESOURCE,       CHANNELID_MONSTERCOME,
    CHANNELID_WORLD_BOSS,      CHANNELID_LARGEMONSTER, CHANNELID_ALLIANCE_BOSS,  CHANNELID_CHRISTMAS_THIEF,
    CHANNELID_BIG_SMASH,       CHANNELID_WEATHER,      CHANNELID_NEW_YEAR_WISH,  CHANNELID_NEW_YEAR_WISH_MONSTER,
    CHANNELID_NEW_YEAR_ACTIVE, CHANNELID_NATION_WAR,   CHANNELID_NATION_WAR_BOX,
};

// One channel with its icon, name and unread number. It keeps just the channel's id, so each press
// looks up the mail as it is then.
class MailMainCell : public UIItem {
public:
    void Binding(EnumMailChannelID channelId) {
        mChannel = channelId;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(MailTypeDefines::GetChannelIcon(channelId)));
        mName->SetText(MailTypeDefines::GetChannelName(channelId));
        mUnreadCount->SetDigital(Mails().DataProvider.MailCount.GetUnReadCount(channelId));
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClick(); });
        node("Icon/mSprIcon", mIcon);
        node("mLblMailText", mName);
        node("Icon/mNodeUnreadCnt", mUnreadCount);
    }

    // A channel that collects has one mail, which opens at once.
    void OnClick() {
        if (!MailDataProvider::IsSpecMailChannel(mChannel)) return Mails().ShowMailListView(mChannel);
        const Ref<MailInfoModel> mail = Mails().DataProvider.GetSpecMailByChannelID(mChannel);
        // The class of the mail, not the channel, chooses the view. A mail of neither class opens
        // nothing.
        if (const auto gathering = Cast<MailResourceCollectionInfoModel>(mail))
            Mails().ShowMailResourceCollectionView(gathering);
        else if (const auto monsters = Cast<MailMonsterReportInfoModel>(mail))
            Mails().ShowMailMonsterReportView(monsters);
        if (mChannel == CHANNELID_MONSTER) OfferToRate(EnumScoreType::MONSTER_MAIL);
    }

    EnumMailChannelID mChannel{};
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName;
    Ref<UIRedPointDigital> mUnreadCount;
};

}  // namespace

void MailMainView::Open() { UIManager::CreateActionBarView<MailMainView>(); }

void MailMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Mail));
}

void MailMainView::OnBind(Binder& node) {
    node("mScrollView/Viewport/Content/mNodeSystemMail", mGeneralChannels);
    node("mScrollView/Viewport/Content/mNodeReportMail", mReportChannels);
}

// Mails also come while he looks at the mailbox.
void MailMainView::OnInitializeComponent() {
    const auto onMails = [this] {
        // A hidden mailbox can skip this, because OnShow refreshes it anyway when it comes back.
        if (IsVisible()) RefreshView();
    };
    Controller().MailRefreshObserver.Subscribe({this, onMails}).AddTo(Disposables());
}

void MailMainView::OnShow() {
    UIActionBarBaseView::OnShow();
    RefreshView();
}

void MailMainView::RefreshView() {
    MailDataProvider& mails = Mails().DataProvider;
    // The cells read their numbers from this model while they are bound, so it must be up to date
    // before ShowItems runs.
    mails.MailCount.SetUnReadCountAll();
    std::vector<EnumMailChannelID> general, reports;
    for (const EnumMailChannelID channel : generalChannels)
        if (channel != CHANNELID_PAY_HISTORY || MailCountModel::IsPayHistoryOn()) general.push_back(channel);
    // If only CHANNELID_WEATHER has mail, the reports are CHANNELID_FIGHT and CHANNELID_WEATHER,
    // in this order. A channel goes again with the first refresh after its last mail is gone.
    for (const EnumMailChannelID channel : reportChannels)
        if (channel == CHANNELID_FIGHT || mails.HaveMailsByChannelID(channel)) reports.push_back(channel);
    ShowItems<MailMainCell>(mGeneralChannels, general);
    ShowItems<MailMainCell>(mReportChannels, reports);
}

}  // namespace Mail
