// The players and alliances that may not write on the alliance's comment board. Players are blocked at their comments;
// no page blocks a whole alliance.

#include "alliance/core/AllianceModel.h"
#include "alliance/views/AllianceViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

class AllianceUnlockCell : public UIItem {
public:
    // Rows are bound to entries of either type, so each call sets both pictures: the player's head
    // or the alliance's flag is shown and the other hidden.
    void Binding(const Ref<AllianceShieldInfo>& entry) {
        mUuid = entry->Uuid;
        const bool isPlayer = entry->Type == AllianceShieldInfo::OfPlayer;
        mHead->SetActive(isPlayer);
        mFlag->SetActive(!isPlayer);
        if (isPlayer)
            mHead->SetPlayerInfo(entry->Uid, entry->PicVer);
        else
            Alliances::ShowIcon(mFlag, AllianceModel::FlagOrGrey(entry->Icon));
        mName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(entry->Abbr, entry->Name)));
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mHead)("mSprIcon", mFlag)("mLblName", mName);
        // The tap only sends the request. The row stays until the observer reports the removal to
        // OnRemoved.
        node("mBtnUnlock", [this] { Alliances::System().DataHandler.SendAllianceCommentShieldRemove(mUuid); });
    }

    std::string mUuid;
    Ref<UIPlayerHead> mHead;
    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mName;
};

class AllianceUnlockView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::UnblockPlayers));
    }
    void OnBind(Binder& node) override { node("mTopTab", mTabs)("mInfoList", mShieldRows)("mLblTip", mEmptyHint); }

    void OnInitializeComponent() override {
        mTabs->InitTabs({Lang::GetString("alliance_block_players"), Lang::GetString("alliance_block_alliances")});
        mTabs->onTabChanged.AddListener({this, &AllianceUnlockView::RefreshView});
        AllianceDataHandler& handler = Alliances::System().DataHandler;
        // The page subscribes before it asks for the list, so no removal reported from then on is
        // missed.
        handler.AllianceCommentShieldRemoveObserver.Subscribe({this, &AllianceUnlockView::OnRemoved})
            .AddTo(Disposables());
        handler.SendAllianceCommentShieldList({this, &AllianceUnlockView::OnListed});
        // Until the reply arrives the list is empty, so the page opens with the hint of the first
        // tab. OnListed then draws it again.
        RefreshView();
    }

    void OnListed(const SFSObject& reply) {
        reply.Take("list", mShields);
        RefreshView();
    }

    void OnRemoved(const std::string& uuid) {
        // Entries are matched by Uuid across both tabs, so a removal is applied even if the other
        // tab is open. An unknown Uuid changes nothing.
        std::erase_if(mShields, [&](const auto& entry) { return entry->Uuid == uuid; });
        RefreshView();
    }

    void RefreshView() {
        // The index must agree with the order of the titles given to InitTabs: 0 is players, the
        // other tab alliances.
        const auto type = mTabs->SelectedIndex() == 0 ? AllianceShieldInfo::OfPlayer : AllianceShieldInfo::OfAlliance;
        // The filter works on a copy, because mShields has to keep the entries of both tabs for
        // the next switch. The copied references still point to the same entries.
        RefList<AllianceShieldInfo> shieldsOfTab = mShields;
        std::erase_if(shieldsOfTab, [type](const auto& entry) { return entry->Type != type; });
        ShowRows<AllianceUnlockCell>(mShieldRows, shieldsOfTab);
        // The hint depends on the open tab alone: with two players and no alliance blocked, it
        // shows on the second tab only.
        mEmptyHint->SetActive(shieldsOfTab.empty());
        // "No player is blocked.", "No alliance is blocked."
        mEmptyHint->SetText(type == AllianceShieldInfo::OfPlayer ? Lang::GetString(115267) : Lang::GetString(115268));
    }

    RefList<AllianceShieldInfo> mShields;
    Ref<StyledTabView> mTabs;
    Ref<TableView> mShieldRows;
    Ref<StyledText> mEmptyHint;
};

}  // namespace

void AllianceSystem::ShowAllianceUnlockView() { Alliances::OpenView<AllianceUnlockView>(); }
