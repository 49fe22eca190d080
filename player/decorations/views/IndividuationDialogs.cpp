/*
 * Fills two alerts: one lists where a decoration comes from and leads there, the other shows the
 * items a badge needs and asks for confirmation. For the first, ShowView() parses the config into
 * mSources and turns on a row for each source it can offer. A tap brings the row's index to
 * Goto(), which reads the same entry again and opens packs, an event or a ranking, or shows a
 * toast. Row and entry must therefore keep the same index.
 */
#include "player/decorations/views/IndividuationDialogs.h"

#include <optional>

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "player/decorations/views/IndividuationCells.h"
#include "player/ranks/RankSystem.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

using JumpType = IndividuationGetView_JumpType;
// Sources beyond this number are parsed but get no row.
constexpr size_t sourceRows = 3;

// The last two fields are filled for the monthly rankings alone: ranking is the key of the name
// added to the label, and rankType selects the list to open.
struct DecoSource {
    JumpType type;
    const char *text, *ranking = nullptr;
    int32_t rankType = 0;
};
// The rankings' own names, such as rank_80002, would say "Monthly" twice.
constexpr DecoSource decoSources[] = {
    {JumpType::GoldExchange, "161426"},  // "Packs"
    {JumpType::Activity, "blog_tab_title_activity"},
    {JumpType::MonthCard, "161527"},                                // "Month card"
    {JumpType::MonthRank_Hell, "month_rank", "ranking_2", 80001},   // "Kills"
    {JumpType::MonthRank_Kill, "month_rank", "ranking_1", 80000},   // "Power gain"
    {JumpType::MonthRank_Help, "month_rank", "rank_80020", 80002},  // "Gathering"
    {JumpType::NewerPrivilege, "personal_privilege"},
};

// Tables write "type", or "type;id" for a certain pack or event.
const DecoSource* SourceOf(const std::vector<int32_t>& entry) {
    for (const DecoSource& source : decoSources)
        if (!entry.empty() && static_cast<int32_t>(source.type) == entry[0]) return &source;
    // An empty or unknown entry ends here, and ShowView() then leaves its row out.
    return nullptr;
}

std::optional<int32_t> IdOf(const std::vector<int32_t>& entry) {
    // Any length other than two counts as having no id: "1;25" gives 25, while "1" gives none.
    return entry.size() == 2 ? std::optional(entry[1]) : std::nullopt;
}

// The decoration's own list of items takes precedence; the id from the source is used only if that
// list is empty. With neither, a toast says so.
void GoToPackages(const std::vector<int32_t>& items, std::optional<int32_t> packItem) {
    if (!items.empty()) return PackOffers::Show(EnumIAPItemType::TriggerIapType10, items, Lang::GetString(Lang::Packs));
    if (!packItem) return ToastOf(Lang::NoPackHasIt);
    PackOffers::Show(EnumIAPItemType::TriggerIapType10, std::vector{*packItem});
}

// A template, because Goto() passes a number from the config in one case and an enumerator in the
// other.
template <class Event>
void GoToEvent(Event event) {
    if (Systems().Activity()->DataProvider().IsActivityOpen(event))
        Systems().Activity()->UIControl().ShowActivityView(event);
    else
        ToastOf(161546);  // "That event isn't running."
}

void GoToRanking(int32_t rankType) {
    // A base at exactly this level is let in.
    const int32_t needLevel = Tuning().RankingCfg.K3;
    // "Rankings open at Command Centre level {0}."
    if (BaseLevel() < needLevel)
        UIManager::CreateToast(Lang::GetString(108111, needLevel), "quest_icon_1");
    else if (Ptr<RankSystem> ranks = Systems().Rank())
        ranks->ShowRankListView(EnumRankType(rankType));
}

}  // namespace

void IndividuationGetView::OnBind(Binder& node) {
    node("Frame/Row{0}", mRows, sourceRows)("Frame/Row{0}/mLabel", mSourceTexts, sourceRows);
    node("Frame/Row{0}/mBtnGoto", mButtons, sourceRows, &IndividuationGetView::Goto);
}

void IndividuationGetView::ShowView(const IndividuationConfigLine& config) {
    mPackageItems = ParseNumbers(config.Items_Get);
    // Entries are appended and rows are only turned on, so this expects a freshly opened dialog,
    // as Open() provides.
    for (std::string_view entry : Split(config.Comefrom, '|')) mSources.push_back(ParseNumbers(entry, ';'));
    for (size_t i = 0; i < std::min(mSources.size(), mRows.size()); ++i) {
        const DecoSource* source = SourceOf(mSources[i]);
        // A source that is left out doesn't move the next one up, which keeps each row's index
        // equal to its index in mSources. With "1|2" and no packs on offer, only the second row is
        // turned on, and its label starts with "2.".
        if (!source) continue;
        if (source->type == JumpType::GoldExchange && !PackOffers::AreOffered()) continue;
        const std::string text = Lang::GetString(source->text);
        mRows[i]->SetActive(true);
        mSourceTexts[i]->SetText(source->ranking ? Format("{0}. {1}-{2}", i + 1, text, Lang::GetString(source->ranking))
                                                 : Format("{0}. {1}", i + 1, text));
    }
}

void IndividuationGetView::Goto(int row) {
    const std::vector<int32_t>& entry = mSources.at(row);
    // The result is used without a check, so the row must have a known source, as those that
    // ShowView() turns on do.
    switch (const DecoSource& source = *SourceOf(entry); source.type) {
        case JumpType::GoldExchange: return GoToPackages(mPackageItems, IdOf(entry));
        case JumpType::Activity: return GoToEvent(IdOf(entry).value_or(-1));
        case JumpType::MonthCard: return GoToEvent(EnumActivityEventType::kEventTypeMonthCard);
        case JumpType::NewerPrivilege: return ToastOf(161547);  // "It is given to new commanders."
        // What remains are the monthly rankings, the only sources with a rankType.
        default: return GoToRanking(source.rankType);
    }
}

void IndividuationActiveDlg::Open(const PersonalDecoInfo& badge, Callback<> onConfirm) {
    const Ref<IndividuationActiveDlg> dialog = OpenAlert<IndividuationActiveDlg>();
    dialog->mConfirmCallback = std::move(onConfirm);
    dialog->mTitle->SetText(badge.DisplayName());
    ShowNeedItems(*dialog, dialog->mItems, badge);
}

void IndividuationActiveDlg::OnBind(Binder& node) {
    node("Frame/Title/txt_Title", mTitle)("Frame/mItemsNode", mItems);
    // The callback runs before the alert closes, while the dialog that owns it is still there.
    node("Frame/mBtnActive", [this] {
        mConfirmCallback();
        CloseAlert();
    });
}
