// The kingdom's offices: their list, and the card of each.

#include "alliance/core/AllianceSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/HeroSkillTables.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/PrefabContent.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

using Kingdom::TheKingdom, Kingdom::TheThrone;

// Pairs two semicolon-separated lists by position: Tips "a;b" with Param "5;10" gives text a
// filled with 5 and text b filled with 10. A key without a value gets an empty argument, and
// surplus values are ignored. An empty key is skipped but still uses up its position, so the
// values after it stay with their own keys.
std::vector<std::string> Kingdom::EffectsOf(const OfficeConfigLine& office) {
    const std::vector<std::string_view> keys = Split(office.Tips, ';'), values = Split(office.Param, ';');
    std::vector<std::string> effects;
    for (size_t i = 0; i < keys.size(); ++i)
        if (!keys[i].empty())
            effects.push_back(Lang::GetString(std::string(keys[i]), i < values.size() ? values[i] : ""));
    return effects;
}

// ---- a row ----

void Kingdom::OfficeRow::OnBind(Binder& node) {
    node("Punishment", mPunishmentGround);
    node("CaptainIconImage", mRowIcon);
    node("Texts/CaptainTitleText", mOfficeText);
    node("Texts/CaptainNameText", mHolderText);
    node("Texts/EffectText", mEffectText);
    node("PlayerHead", mPlayerHead);
}

// Fills what a row shows of any office and leaves the holder in mHolder, null for a vacant office.
// Derived rows read mHolder afterwards, so they must call this first.
void Kingdom::OfficeRow::ShowOffice(const OfficeConfigLine& office) {
    mHolder = TheKingdom().HolderOf(office.Id);
    // Offices are told apart by id alone: from FirstPunishment upwards they get the ground of a
    // punishment.
    mPunishmentGround->SetActive(office.Id >= OfficersModel::FirstPunishment);
    mRowIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(office.Icon)));
    mOfficeText->SetText(Lang::GetString(office.Name));
    mEffectText->SetText(Join(EffectsOf(office), "\n"));
    mHolderText->SetText(mHolder ? AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(mHolder->Abbr, mHolder->Name))
                                 : Lang::GetString(Lang::None));
    mPlayerHead->SetActive(bool(mHolder));
    // Needs a holder to read from. For a vacant office the head was hidden just above, so a player
    // shown there before doesn't remain visible.
    if (mHolder) mPlayerHead->SetPlayerInfo(mHolder->Uid, mHolder->PicVer);
}

namespace {

// ---- the list ----

struct OfficeGroup {
    // Id of the office that the title stands above. It is compared for equality, so a group gets
    // its title only if the config has an office with exactly this id.
    int32_t First;
    const char* Title;
};
// "The King", "Honours", "Punishments"
constexpr OfficeGroup officeGroups[] = {{OfficersModel::KingId, "110037"},
                                        {OfficersModel::KingId + 1, "110026"},
                                        {OfficersModel::FirstPunishment, "110027"}};

class BigThroneCaptainTitleItem : public UIItem {
public:
    void Binding(const std::string& title) { mTitleText->SetText(title); }

private:
    void OnBind(Binder& node) override { node("TitleText", mTitleText); }

    Ref<StyledText> mTitleText;
};

class BigThroneCaptainItem : public Kingdom::OfficeRow {
public:
    // ShowOffice has to run before the two SetActive calls, which depend on the mHolder it looks
    // up. A vacant office shows the add button to the king and the empty seat to others; a held
    // one shows neither.
    void Binding(const Ptr<const OfficeConfigLine>& office) {
        mOffice = office;
        ShowOffice(*office);
        const bool isKing = TheThrone().IsOfficerKingAndInLookSelfServer();
        mAddButton->SetActive(!mHolder && isKing);
        mEmptySeat->SetActive(!mHolder && !isKing);
    }

private:
    void OnBind(Binder& node) override {
        // The base binds the nodes that ShowOffice writes to; without this call they would stay
        // unbound.
        OfficeRow::OnBind(node);
        node("AddButton", mAddButton)("NoOfficerImage", mEmptySeat);
        // Asks about the king at the click rather than at binding, so the card follows the state
        // at that moment.
        node("", [this] { Kingdom::ShowOfficeCard(*mOffice, TheThrone().IsOfficerKingAndInLookSelfServer()); });
    }

    Ptr<const OfficeConfigLine> mOffice;
    Ref<Node> mAddButton, mEmptySeat;
};

class BigThroneCaptainView : public BigThroneTab {
public:
    // Walks the offices in the order of the config and puts a title row before the office that
    // starts a group. The grouping therefore relies on that order: an office listed before its
    // group's first one would land under the previous title.
    void Fill() override {
        RowList rows;
        for (const OfficeConfigLine& office : OfficeConfig::DataList()) {
            const auto group = std::ranges::find(officeGroups, office.Id, &OfficeGroup::First);
            if (group != std::end(officeGroups)) rows.Add<BigThroneCaptainTitleItem>(Lang::GetString(group->Title));
            // The row keeps a pointer to the config's own line. The loop variable must stay a
            // reference, as the address of a copy would be dead after its turn.
            rows.Add<BigThroneCaptainItem>(Ptr<const OfficeConfigLine>(&office));
        }
        ShowRows(mOffices, rows);
    }

private:
    void OnBind(Binder& node) override { node("TableView", mOffices); }

    Ref<TableView> mOffices;
};

// ---- the card of an office ----

class BigThroneCaptainAppointView : public UIAlertBody {
public:
    // The card has three forms. A held office shows the holder and the row of buttons; a vacant
    // one shows the icon, and the appoint panel as well if the viewer is the king.
    void ShowOffice(const OfficeConfigLine& office, bool isKing) {
        mOffice = &office;
        mHolder = TheKingdom().HolderOf(office.Id);
        mHolderCard->SetActive(bool(mHolder));
        mButtons->SetActive(bool(mHolder));
        mIconPanel->SetActive(!mHolder);
        mAppointPanel->SetActive(!mHolder && isKing);
        // The king's own office can't be vacated from here. The holder needs no check, because
        // this button lies under Bottom, which is hidden for a vacant office.
        mRemoveButton->SetActive(isKing && office.Id != OfficersModel::KingId);
        mTitleText->SetText(Lang::GetString(office.Name));
        mOfficeIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(office.Icon)));
        if (mHolder) {
            mNameText->SetText(AsTyped(mHolder->Name));
            mPlayerHead->SetPlayerInfo(mHolder->Uid, mHolder->PicVer);
        }
        const std::vector<std::string> effects = Kingdom::EffectsOf(office);
        // The card has a fixed number of effect lines. Two effects fill two of them and hide the
        // third; a fourth effect would not be shown.
        for (size_t i = 0; i < mEffects.size(); ++i) {
            mEffects[i]->SetActive(i < effects.size());
            if (i < effects.size()) mEffects[i]->SetText(effects[i]);
        }
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitleText);
        node("Holder", mHolderCard);
        node("Holder/PlayerHead", mPlayerHead);
        node("Holder/NameText", mNameText);
        node("Icon", mIconPanel);
        node("Icon/EffectIconImage", mOfficeIcon);
        node("Effects/EffectNameText{0}", mEffects, 3);
        node("AppointRect", mAppointPanel);
        node("AppointRect/AppointButton", [this] {
            Systems().Alliance()->ShowKingAppointView(*mOffice);
            CloseAlert();
        });
        // The buttons below use mHolder without a check. They can be clicked only while this node
        // is shown, and ShowOffice shows it only with a holder.
        node("Bottom", mButtons);
        node("Bottom/NewPlayerInfoButton", [this] {
            Systems().Player()->ShowPlayerInfoView("", mHolder->Uid);
            CloseAlert();
        });
        node("Bottom/NewEmailButton", [this] {
            Systems().Chat()->ShowPrivateChatRoom(mHolder->Uid);
            CloseAlert();
        });
        node("Bottom/NewRemoveButton", mRemoveButton, [this] {
            TheThrone().SendRemoveAppoint(*mHolder);
            CloseAlert();
        });
    }

    Ptr<const OfficeConfigLine> mOffice;
    // Looked up once, when the card is filled. The card closes after each of its actions instead
    // of refreshing, so it doesn't go on showing a holder who was just removed.
    Ref<OfficersModel> mHolder;
    Ref<StyledText> mTitleText, mNameText;
    RefList<StyledText> mEffects;
    Ref<AdvancedImage> mOfficeIcon;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<Node> mHolderCard, mIconPanel, mAppointPanel, mButtons, mRemoveButton;
};

}  // namespace

Ref<BigThroneTab> Kingdom::CaptainTab() { return Make<BigThroneCaptainView>(); }

// The alert is created first and filled afterwards, so its click handlers find mOffice and mHolder
// already set by the time they can run.
void Kingdom::ShowOfficeCard(const OfficeConfigLine& office, bool isKing) {
    OpenAlert<BigThroneCaptainAppointView>({.Layer = ViewLayer::Notice})->ShowOffice(office, isKing);
}

void Kingdom::ShowKingCard() {
    // Does nothing if the config has no line for the king's office or the kingdom has no king, so
    // this way never opens a vacant card.
    if (const auto office = OfficeConfig::GetDataById(OfficersModel::KingId); office && TheKingdom().King())
        ShowOfficeCard(*office, TheThrone().IsOfficerKingAndInLookSelfServer());
}
