/*
 * Opens the pop-up of a resource tile and, from its info button, a second one that explains the
 * resource. Opening fills in what the tile model already knows, then asks for the tile's detail,
 * whose reply supplies the amount left and the holder. A change of the tile runs the same refresh,
 * so the buttons are rebuilt from the model at once and again when the detail arrives. mDetail
 * stays empty until the first reply, which is why the button handlers test it. Both pop-ups look
 * up the resource in one table of text keys.
 */
#include "worldmap/popups/BigMapResourceView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

namespace {

// The title goes into the heading and the name into the two questions, so they may be worded
// differently; gold uses one key for both. The use and source are keys of whole paragraphs.
struct FieldKind {
    EnumWorldResourceType type;
    const char *title, *name, *use, *source;  // keys of its explanation
};
// Live servers may have fields of silver, too, which nothing explains.
constexpr FieldKind fieldKinds[] = {
    {EnumWorldResourceType::Wood, "107511", "108639", "108771", "108772"},
    {EnumWorldResourceType::Stone, "102208", "108640", "108775", "108776"},
    {EnumWorldResourceType::Iron, "102210", "108641", "108773", "108774"},
    {EnumWorldResourceType::Food, "107514", "108642", "108769", "108770"},
    {EnumWorldResourceType::Gold, "108644", "108644", "108778", "108779"},
};

// The array's iterators are plain pointers, so a match can be returned as it is. Null means that
// the type has no row, and both callers then stop: one adds no info button, the other fills in no
// text.
const FieldKind* FieldKindOf(EnumWorldResourceType type) {
    const auto found = std::ranges::find(fieldKinds, type, &FieldKind::type);
    return found == std::end(fieldKinds) ? nullptr : found;
}

}  // namespace

void BigMapResourceView::Open(const Ref<ResourceTileModel>& model) {
    ShowBigMapView<BigMapResourceView>()->ShowField(model);
}

void BigMapResourceView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("RewardRect", mRewardFrame);
    node("RewardRect/RewardHolder", mRewardPlace);
    node("Details/mCapacityLayout/Icon", mResourceIcon);
    node("Details/mCapacityLayout/Value", mLeftText);
    node("Details/mOccupyLayout/Value", mHolderText);
    MirrorLinesInArabic(Root()->Find("Details"));
}

// Fills in the parts that Refresh doesn't set: title, icon, reward card and share text. AttachTo
// has to come before SetShareInfo, which reads the location from the model that AttachTo hands to
// the template.
void BigMapResourceView::ShowField(const Ref<ResourceTileModel>& field) {
    const std::string name = ResourceSpec::GetResourceNameByType(field->ResourceType);
    mField = field;
    AttachTo(field, Lang::GetString("activity_build_class", field->Level) + " " + name);
    mTemplate->SetShareInfo(name, field->Level);
    mResourceIcon->SetSprite(
        SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(field->ResourceType)));
    if (field->RewardID != 0) {
        // The card is made only here. Refresh doesn't replace it, but hides the frame around it
        // once RewardID is 0.
        const Ref<ItemPresenter> reward = AddSubitemToNode<ItemPresenter>(mRewardPlace);
        reward->SetContext(RewardItemFactory::CreateRewardItem(field->RewardID, 1),
                           EnumPresenterStyle::BorderIconOnlyStyle);
        reward->SetSize(mRewardPlace->Size());
    }
    PlayResourceSound(field->ResourceType);
    field->DataChangeObservable.Subscribe({this, [this](int64_t) { Refresh(); }}).AddTo(Disposables());
    Refresh();
    // This isn't part of Refresh, so a later change of the field doesn't blank the old amount here
    // while the new one is on its way.
    SetWaitingVisible(true);
}

void BigMapResourceView::Refresh() {
    if (mField->RewardID == 0) mRewardFrame->SetActive(false);  // there is none, or somebody has found it meanwhile
    ResetButtons();
    RequestDetail<ResourceTileDetailModel>({this, &BigMapResourceView::ShowDetail});
}

// Takes the first reply and those that follow later changes. The detail is stored before the
// buttons are rebuilt, since their handlers read the amount and the player's id from mDetail when
// pressed.
void BigMapResourceView::ShowDetail(const Ref<ResourceTileDetailModel>& detail) {
    mDetail = detail;
    if (detail->Tq < 1) {  // used up, and the map doesn't know yet
        World().DataController().SendGetSingleTileDataCommand(mField->Location());
        return CloseAlert();
    }
    ResetButtons();  // those made while it waited would stay gray
    mLeftText->SetText(Format("{0:N0}", detail->Tq));
    mHolderText->SetText(detail->Name.empty()
                             ? Lang::GetString(Lang::None)
                             : AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(detail->Afn, detail->Name)));
}

// Each change of the field asks for its detail again. If that fails, he keeps what he sees.
void BigMapResourceView::OnDetailFailed() {
    if (!mDetail) TileDetailView::OnDetailFailed();
}

void BigMapResourceView::AddInfoButton() {
    const FieldKind* kind = FieldKindOf(mField->ResourceType);
    if (!kind) return;
    // The type is copied into the handler, so opening the explanation doesn't need mField once
    // this pop-up has been closed.
    AddAction("138107", [this, type = mField->ResourceType] {  // "Info"
        CloseAlert();
        BigMapResourceInfoItem::Open(type);
    });
}

void BigMapResourceView::AddProfileButton() {
    AddAction("108721", [this] {  // "Profile"
        // Until the first reply there is no player id to look up, so a press does nothing.
        if (mDetail) TileDetailViewHelper::ShowPlayerProfileView(*this, mDetail->Uid);
    });
}

// Rebuilds the whole group from TileOwnerType, which may have changed since the last refresh.
// Buttons appear in the order of the calls: another player's field gives Profile, Info, Attack,
// Scout; an ally's gives Info, Profile; a free one gives Info, Gather. If the resource has no
// explanation, Info is left out and the rest move up.
void BigMapResourceView::ResetButtons() {
    using namespace TileDetailViewHelper;
    // Gathering and attacking open the same march view, which is told how much is left; that
    // number exists only once the detail has come.
    const auto march = [this] {
        if (mDetail) ShowMarchResourceView(*this, mDetail->Tq);
    };
    mButtons->Clear();
    // Seen from another battlefield, a field offers no march, scouting or event, just Info if
    // nobody holds it and Profile otherwise.
    if (!IsLookAtCurrentBattleField())
        return mField->TileOwnerType == EnumTileOwnerType::PlayerNone ? AddInfoButton() : AddProfileButton();
    if (mField->TileOwnerType == EnumTileOwnerType::PlayerOther) AddProfileButton();
    AddInfoButton();
    switch (mField->TileOwnerType) {
        case EnumTileOwnerType::PlayerNone: AddAction("115386", march); break;  // "Gather"
        case EnumTileOwnerType::PlayerAlliance: AddProfileButton(); break;
        case EnumTileOwnerType::PlayerSelf:
            AddAction("137424", ShowOccupiedTroopInfo);  // "Troops"
            AddAction("108725", SendTroopsBack);         // "Return"
            break;
        case EnumTileOwnerType::PlayerOther:
            // "Attack", "Scout". All of a field's buttons are blue.
            AddAction("108607", march)->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
            AddAction("108605", ShowScoutView);
            break;
    }
    // The event is looked up by the tile's location, not by its resource, so two fields of one
    // kind may differ here.
    if (Systems().Activity()->IsResouceTileHaveActivity(mField->LocationId))
        // "Event"
        AddAction("activity_info_00001", [this] {
            CloseAlert();
            Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeMonsterAndResource);
        })->SetStyle(ButtonStyleEnum::LargeButtonNormalYellow);
    TileDetailButtonHelper::CheckAddAllianceMark(*this);
}

// ---- the explanation ----

void BigMapResourceInfoItem::Open(EnumWorldResourceType type) { OpenAlert<BigMapResourceInfoItem>()->Explain(type); }

void BigMapResourceInfoItem::OnBind(Binder& node) {
    node("Title/txt_Title", mTitleText);
    // Three rows fit the longest explanation, that of gold; the others fill two.
    node("InfoRoot{0}", mParagraphs, 3);
}

// Wood, for example, puts 107511 into the heading, asks both questions with 108639 and answers
// them with 108771 and 108772.
void BigMapResourceInfoItem::Explain(EnumWorldResourceType type) {
    const FieldKind* kind = FieldKindOf(type);
    if (!kind) return;
    const auto about = [](const char* pattern, const char* name) {
        return Lang::GetString(pattern, Lang::GetString(name));
    };
    mTitleText->SetText(about("108764", kind->title));  // "About {0}"
    // "Gold mines", "They are rare and yield slowly, so rivals will..."
    if (type == EnumWorldResourceType::Gold) AddParagraph(Lang::GetString("108768"), "108777");
    AddParagraph(about("108766", kind->name), kind->use);     // "What is {0} for?"
    AddParagraph(about("108767", kind->name), kind->source);  // "Where does {0} come from?"
}

// Fills the rows from the first one down. The counter isn't reset, so one pop-up can explain one
// resource only: gold takes rows 0, 1 and 2, and a fourth call would go past the bound rows.
void BigMapResourceInfoItem::AddParagraph(const std::string& title, const char* textKey) {
    const Ref<Node> row = mParagraphs[mShownParagraphs];
    ++mShownParagraphs;
    row->SetActive(true);
    row->Find("InfoTitleText")->Get<StyledText>()->SetText(title);
    row->Find("InfoValueText")->Get<StyledText>()->SetText(Lang::GetString(textKey));
}
