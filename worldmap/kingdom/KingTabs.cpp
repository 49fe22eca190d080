// The king's tab, in its classic form or with the kingdom's totem, and the kings before him.

#include "alliance/core/AllianceModel.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectSpec.h"
#include "engine/time/Timer.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/controls/PrefabContent.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheKingdom, Kingdom::TheThrone;

namespace {

std::string KingdomTitle() { return Lang::GetString(Lang::Kingdom, AsTyped(TheThrone().GetKindomName())); }

// ---- past kings ----

class BigThroneHistoryKingItem : public UIItem {
public:
    void Binding(const Ref<KingHistoryModel>& reign) {
        // KTime is in milliseconds and the helper takes seconds. The whole-number division drops
        // the rest before the cast: 1700000000999 becomes 1700000000.
        const std::string day =
            TimeHelper::GetGameDayTimeString(static_cast<double>(reign->KTime / 1000), "yyyy-MM-dd");
        mPlayerHead->SetPlayerInfo(reign->KUid, reign->KPicVer);
        mReignText->SetText(Lang::GetString("110132_3", reign->KPeriodId));  // "Reign {0}"
        mKingNameText->SetText(AsTyped(reign->KName));
        mSinceText->SetText(Lang::GetString("110133", day));  // "Since {0}"
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mPlayerHead);
        node("Texts/mKingTitle", mReignText);
        node("Texts/mKingName", mKingNameText);
        node("Texts/mTakeTime", mSinceText);
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mReignText, mKingNameText, mSinceText;
};

class BigThroneHistoryKingView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("TableView", mTable);
        node("NoRecordText", mNoRecord);
    }
    void OnInitializeComponent() override {
        // The list is read once on opening. The alert isn't filled again when a later reply brings
        // a new model.
        ShowRows<BigThroneHistoryKingItem>(mTable, TheKingdom().List);
        mNoRecord->SetActive(TheKingdom().List.empty());
    }

    Ref<TableView> mTable;
    Ref<Node> mNoRecord;
};

// ---- the king ----

class BigThroneKingTab : public BigThroneTab {
public:
    // Shows what changes with a reply, while ShowState shows what changes with time. It is called
    // after each reply that should be seen, needs a known ThroneInfo, and ends with ShowState so
    // that the state doesn't wait for the next second.
    void Fill() override {
        const Ptr<OfficersModel> king = TheKingdom().King();
        const bool isKing = TheThrone().IsOfficerKingAndInLookSelfServer();
        mKingdomNameText->SetText(KingdomTitle());
        // False also when there is no king. The flag is 1 once this king has used his one change
        // of name.
        mCanChangeName = king && king->ChNameFlag != 1;
        mRenameButton->SetActive(isKing);
        // Only changes the look: the button can still be tapped, so its handler tests
        // mCanChangeName itself.
        ImageExtension::SetGrayForUI(mRenameButton, !mCanChangeName);

        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(TheKingdom().ThroneInfo->KingPointId);
        mKingPanel->SetActive(bool(king));
        mNoKingPanel->SetActive(!king);
        if (king) {
            // DisplayName is virtual; the form with the totem puts the alliance's name to the
            // king's.
            mKingNameText->SetText(AsTyped(DisplayName(*king)));
            mKingPlaceText->SetText(Format("X:{0} Y:{1}", place.x, place.y));
            mPlayerHead->SetPlayerInfo(king->Uid, king->PicVer);
        }
        ShowState();
    }

protected:
    void OnBind(Binder& node) override {
        const std::string top = "Viewport/Content/TopRect/", card = "Viewport/Content/KingRect/";
        node(top + "Name/KingdomNameText", mKingdomNameText);
        node(top + "Name/EditKingdomNameImage", mRenameButton, [this] {
            if (mCanChangeName) Kingdom::ShowNameChange();
        });
        node(top + "State", mStatePanel);
        node(top + "State/KingdomStateText", mKingdomStateText);
        node(top + "State/KingdomTimeText", mKingdomTimeText);
        node(card + "King", mKingPanel);
        node(card + "King/PlayerHead", mPlayerHead, &Kingdom::ShowKingCard);
        node(card + "King/Texts/mKingName", mKingNameText);
        node(card + "King/Texts/mKingCoor", mKingPlaceText, &BigThroneKingTab::GoToKing);
        node(card + "mMissKing", mNoKingPanel);
        node("Viewport/Content/Buttons/FightHistoryButton", [] {
            // The history is asked for by tile, so the centre of the map is first turned into a
            // location id.
            ThroneHistoryKingView::Open(
                EnumTileType::Throne,
                WorldMapSpec::LogicPositionToLocationId({WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y}));
        });
        node("Viewport/Content/Buttons/KingHistoryButton", [] { OpenAlert<BigThroneHistoryKingView>(); });
    }

    void OnInitializeComponent() override {
        // The countdown needs a call each second. As ShowState is virtual, the timer reaches the
        // derived class's version too. Adding it to the disposables ends it with the view;
        // otherwise it would go on calling a view that is gone.
        Timer::Every(1, {this, &BigThroneKingTab::ShowState}).AddTo(Disposables());
    }

    virtual std::string DisplayName(const OfficersModel& king) const { return king.Name; }

    virtual void ShowState() {
        using enum EnumBigThroneState;
        struct Look {
            EnumBigThroneState State;
            const char* Text;
            TextStyleEnum Style;
        };
        // The states that have a text. For a state without a row here the text is hidden, so a new
        // state needs a row to be named.
        static constexpr Look looks[] = {{OpenNoKing, "w10155", TextStyleEnum::New_Red_Small_},  // "Opens soon"
                                         {PeaceTime, "territory_protect_label", TextStyleEnum::New_Green_Small_},
                                         {WarTime, "110085", TextStyleEnum::New_Red_Small_}};  // "War"
        // The timer may call before the kingdom is known, so this test must come before anything
        // is read from the throne.
        if (!TheKingdom().ThroneInfo) return;
        const ThroneInfoModel& throne = *TheKingdom().ThroneInfo;
        const auto look = std::ranges::find(looks, throne.BigThroneState(), &Look::State);
        mStatePanel->SetActive(throne.LeftTime() > 0);
        // The panel is already hidden when no time is left. The limit only keeps a negative time
        // out of the text: -5 is written as 0.
        mKingdomTimeText->SetText(TimeSpec::SecondsToTimeString(std::max(throne.LeftTime(), 0)));
        mKingdomStateText->SetActive(look != std::end(looks));
        // Must come before look is used, as the end of the table has no text or style.
        if (look == std::end(looks)) return;
        mKingdomStateText->SetText(Lang::GetString(look->Text));
        mKingdomStateText->SetStyle(look->Style);
    }

    Ref<StyledText> mKingdomTimeText;

private:
    void GoToKing() {
        if (!TheKingdom().ThroneInfo) return;
        WorldMapSystem& world = *Systems().WorldMap();
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(TheKingdom().ThroneInfo->KingPointId);
        // Coordinates alone don't say which kingdom is meant. If the player is looking at a
        // certain one, its id has to go with them.
        const int32_t shownKingdom = world.NavigateController().CurrentLookAtBattleFieldId;
        if (shownKingdom > 0)
            world.EnterWorldWithCheck(shownKingdom, place.x, place.y);
        else
            world.EnterWorldWithCheck(place.x, place.y);
        // The tab may stand in no window, so the container is tested. Closing it uncovers the map.
        if (const Ptr<UIContainer> window = Container()) window->Close();
    }

    Ref<StyledText> mKingdomNameText, mKingdomStateText, mKingNameText, mKingPlaceText;
    Ref<Node> mRenameButton, mStatePanel, mKingPanel, mNoKingPanel;
    Ref<UIPlayerHead> mPlayerHead;
    bool mCanChangeName = false;
};

// The classic form: adds the king's alliance and the latest reigns to the common part.
class BigThroneKingInfo : public BigThroneKingTab {
public:
    void Fill() override {
        constexpr size_t shownReigns = 2;
        // Comes first and brings the common part up to date; what follows only adds to it.
        BigThroneKingTab::Fill();
        const ThroneInfoModel& throne = *TheKingdom().ThroneInfo;
        mAllianceKingNameText->SetText(AsTyped(throne.AllianceName));
        mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::FlagOrGrey(throne.AllianceIcon)));
        const RefList<KingHistoryModel>& reigns = TheKingdom().List;
        mReignRows->SetActive(!reigns.empty());
        // The list begins with the latest reign, so its first rows are the ones wanted. The
        // smaller of the two numbers keeps the range within the list: 5 reigns show 2, 1 shows 1,
        // and none shows nothing.
        ShowItems<BigThroneHistoryKingItem>(
            mReignRows,
            RefList<KingHistoryModel>(reigns.begin(), reigns.begin() + std::min(reigns.size(), shownReigns)));
    }

private:
    void OnBind(Binder& node) override {
        // This override replaces the base's, so without the call the nodes that the common Fill
        // writes to would never be bound.
        BigThroneKingTab::OnBind(node);
        node("Viewport/Content/AllianceBgImage/AllianceIcon", mAllianceIcon);
        node("Viewport/Content/AllianceBgImage/AllianceKingNameText", mAllianceKingNameText);
        node("Viewport/Content/HistoryRect", mReignRows);
    }

    Ref<AdvancedImage> mAllianceIcon;
    Ref<StyledText> mAllianceKingNameText;
    Ref<Node> mReignRows;
};

// The form with the totem: adds the totem, its effect and the choice of the next war's time. What
// the king may do is checked anew on each fill and each second.
class BigThroneNewKingInfo : public BigThroneKingTab {
public:
    void Fill() override {
        BigThroneKingTab::Fill();
        // The kingdom's totem, not the one that acts on the player; the two can differ. Null when
        // the kingdom has none or its id isn't in the list.
        const Ptr<TotemModel> totem = TheKingdom().KingTotemModel.CurModel();
        const bool mayChange =
            TheThrone().IsOfficerKingAndInLookSelfServer() && TheKingdom().KingTotemModel.Status == 0;
        mTotem->SetActive(bool(totem));
        // Without a totem the image and the text are emptied too, so nothing of an earlier one is
        // left.
        mTotem->SetHotImageId(totem ? totem->TotemIcon : "");
        mTotemText->SetText(totem ? BuffText(*totem) : "");
        // Gray doesn't block the tap: OnClickChangeTotem then tells the player why he can't change
        // it. Its two tests must match mayChange.
        ImageExtension::SetGrayForUI(mChangeTotem, !mayChange);
    }

private:
    void OnBind(Binder& node) override {
        BigThroneKingTab::OnBind(node);
        node("Viewport/Content/TopRect/SetTimeBg", mNoTimeYetPanel);
        node("Viewport/Content/TopRect/SetTimeBg/SetTimeBtn", mChooseTimeButton, &Kingdom::ShowWarTimeChoice);
        node("Viewport/Content/Totem/mTotem", mTotem);
        node("Viewport/Content/Totem/Texts/mTotemBuffDesc", mTotemText);
        node("Viewport/Content/Totem/Texts/mChangeTotem", mChangeTotem, &BigThroneNewKingInfo::OnClickChangeTotem);
    }

    std::string DisplayName(const OfficersModel& king) const override {
        // Reads ThroneInfo without a test, which holds because it is called only on the way
        // through Fill.
        return WorldMapSpec::GetFormattedPlayerNameFlat(TheKingdom().ThroneInfo->AllianceName, king.Name);
    }

    // The totem "1" has no effect and only shows who rules.
    std::string BuffText(const TotemModel& totem) const {
        const Ptr<OfficersModel> king = TheKingdom().King();
        // The totem's text names the ruler, so a kingdom without a king needs a word in his place.
        const std::string name = king ? AsTyped(DisplayName(*king)) : Lang::GetString(Lang::None);
        // A totem whose effect has no name gets the short text. Otherwise the value is put in as
        // it was sent: 5 reads "+5%".
        const std::string effect = GameEffectSpec::EffectName(GameEffect{totem.EffectId});
        // "King: {0}. The {1} has no effect."
        if (effect.empty() || totem.TotemId == "1") return Lang::GetString("totem_111", name, totem.TotemName);
        // "King: {0}. The {1} brings {2} +{3}%"
        return Lang::GetString("totem_1", name, totem.TotemName, effect, totem.EffectValue);
    }

    void ShowState() override {
        // The base may return early when the throne isn't known, but the lines below run all the
        // same. That is why ThroneInfo is tested again further down.
        BigThroneKingTab::ShowState();
        const ThroneTimeModel& times = TheKingdom().ThroneTimeModel;
        // The last second still counts: with EndSetTime 1000 the king can choose at 1000 but not
        // at 1001. As this runs each second, the panel gives way to the countdown by itself.
        const bool canBeChosen = !times.IsSetTime && TimeHelper::GetWorldTimestampInSec() <= times.EndSetTime;
        mNoTimeYetPanel->SetActive(canBeChosen);
        mKingdomTimeText->SetActive(!canBeChosen);  // it would count to a time that may change
        // The button lies inside the panel, so while the time is open others see the panel without
        // it.
        mChooseTimeButton->SetActive(TheThrone().IsOfficerKingAndInLookSelfServer());
        // The totem can be changed in peace only; in other states the button is gone, not just
        // gray.
        mChangeTotem->SetActive(TheKingdom().ThroneInfo &&
                                TheKingdom().ThroneInfo->BigThroneState() == EnumBigThroneState::PeaceTime);
    }

    void OnClickChangeTotem() {
        // The first reason that applies is shown, so someone who isn't king never hears whether
        // the totem was changed already.
        if (!TheThrone().IsOfficerKingAndInLookSelfServer())
            UIManager::CreateConfirmAlert(Lang::GetString("totem_6"));  // "Only the king can change the totem."
        else if (TheKingdom().KingTotemModel.Status != 0)
            UIManager::CreateConfirmAlert(Lang::GetString("totem_7"));  // "The totem has been changed already in..."
        else
            CountryChooseTotemView::Open();
    }

    Ref<Node> mNoTimeYetPanel, mChooseTimeButton, mChangeTotem;
    Ref<UIHotImage> mTotem;
    Ref<StyledText> mTotemText;
};

}  // namespace

Ref<BigThroneTab> Kingdom::KingTab() {
    // The form is chosen when the tab is made; an open tab doesn't follow a later change of the
    // switch.
    if (Tuning().Switch.ItemSwitch.Totem) return Make<BigThroneNewKingInfo>();
    return Make<BigThroneKingInfo>();
}
