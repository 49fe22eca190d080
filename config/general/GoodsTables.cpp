/*
 * Answers questions about an item from its row: which special groups its id belongs to, what its
 * parameter text holds, and what shops ask for it. The groups are fixed tables of id ranges,
 * searched by Holds. Parameter text is read by three functions that build on each other, from
 * lists of lists down to a single number. Price and Sales also depend on itemPressure, which is
 * shared by all rows and replaced as a whole by SetItemPressure; until its first call nothing is
 * restricted.
 */
#include "config/general/GoodsTables.h"

#include <algorithm>

#include "config/general/PresentationTables.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"

namespace {

struct IdRange {
    int32_t first, last;
};

// Both ends belong to a range. The search is linear, so ranges may stand in any order.
template <size_t N>
bool Holds(const IdRange (&ranges)[N], int32_t id) {
    return std::any_of(ranges, ranges + N, [id](IdRange range) { return id >= range.first && id <= range.last; });
}

// Many of these ids have no row in the table now. That does no harm.
constexpr IdRange buffItems[] = {
    {200408, 200421}, {200424, 200428}, {200450, 200452}, {210199, 210202}, {210207, 210210},
    {210254, 210255}, {210275, 210278}, {210460, 210461}, {210540, 210540}, {210572, 210573},
    {210753, 210754}, {210990, 210995}, {211026, 211029},
};
// Overlaps buffItems without being part of it: 210275 to 210277 are only there, 210958 to 210977
// only here. An id that belongs to both groups must be entered in both tables.
constexpr IdRange buffCards[] = {
    {210199, 210202}, {210207, 210210}, {210254, 210255}, {210278, 210278}, {210460, 210461}, {210591, 210596},
    {210753, 210754}, {210958, 210977}, {210990, 210995}, {211026, 211029}, {211547, 211552},
};
constexpr IdRange shields[] = {{200408, 200413}};
constexpr IdRange abandoned[] = {{200340, 200349}};
constexpr IdRange newYearStickers[] = {{211384, 211389}, {210976, 210976}};
constexpr IdRange neverComposed[] = {{210543, 210566}};

struct ItemPressure {
    std::vector<int32_t> types, ids;
};
Slot<ItemPressure> itemPressure;

bool IsUnderPressure(const GoodsConfigLine& row) {
    if (!itemPressure.IsFilled()) return false;
    const auto& [types, ids] = *itemPressure;
    return std::count(types.begin(), types.end(), static_cast<int32_t>(row.mType)) != 0 ||
           std::count(ids.begin(), ids.end(), row.Id) != 0;
}

}  // namespace

int32_t ItemParaSpec::Para2Num(std::string_view text) {
    if (text.find_first_of(";|") != text.npos) return -1;
    return NumberOrZero(text);
}

std::vector<int32_t> ItemParaSpec::Para2IntAry(std::string_view text) {
    // A '|' still in the text gives -1, so "1|2" becomes {-1}; Para2ListIntAry therefore splits by
    // '|' first.
    if (text.find(';') == text.npos) return {Para2Num(text)};
    std::vector<int32_t> numbers;
    for (std::string_view piece : Split(text, ';')) numbers.push_back(NumberOrZero(piece));
    return numbers;
}

std::vector<std::vector<int32_t>> ItemParaSpec::Para2ListIntAry(std::string_view text) {
    // Even empty text gives one list with one number, so a caller can read the first element.
    if (text.empty()) return {{0}};
    std::vector<std::vector<int32_t>> lists;
    for (std::string_view piece : Split(text, '|')) lists.push_back(Para2IntAry(piece));
    return lists;
}

void GoodsConfig::SetItemPressure(std::vector<int32_t> types, std::vector<int32_t> ids) {
    *itemPressure = {std::move(types), std::move(ids)};
}

std::string_view GoodsConfigLine::GetIcon() const { return Icon_CnConfig::GetSpriteName(mIcon); }
int32_t GoodsConfigLine::Price() const { return IsUnderPressure(*this) ? 0 : mPrice; }
std::string_view GoodsConfigLine::Sales() const { return IsUnderPressure(*this) ? std::string_view() : mSales; }

bool GoodsConfigLine::IsBuffItem() const { return Holds(buffItems, Id); }
bool GoodsConfigLine::IsBuffCard() const { return Holds(buffCards, Id); }
bool GoodsConfigLine::IsProtectItem() const { return Holds(shields, Id); }
bool GoodsConfigLine::IsAbandonedItem() const { return Holds(abandoned, Id); }
bool GoodsConfigLine::IsNewYearStickerItem() const { return Holds(newYearStickers, Id); }
bool GoodsConfigLine::IsComposeItem() const {
    // From 400000 on, ids belong to buildings.
    return Target_Id >= 1 && Target_Id <= 399999 && !Holds(neverComposed, Id);
}
bool GoodsConfigLine::IsBlueprintBoxAndReturn() const { return Name.find("paper_made_") != Name.npos && Para2 != 0; }

ParasType GoodsConfigLine::ParaType() const {
    if (Para.empty()) return ParasType::None;
    // The ';' decides first: "1|2" counts as IntValue, and only text with both signs is an
    // IntListAry.
    if (Para.find(';') == Para.npos) return ParasType::IntValue;
    return Para.find('|') == Para.npos ? ParasType::IntAry : ParasType::IntListAry;
}

int32_t GoodsConfigLine::Para2Num() const {
    // The name decides, not the id or the type. The factor applies only here; the list readers
    // return the plain numbers.
    const bool isGiftMonster = std::ranges::find(GiftMonsterItems_NewName, Name) != std::end(GiftMonsterItems_NewName);
    return ItemParaSpec::Para2Num(Para) * (isGiftMonster ? GiftMonsterItems_Para_Factor : 1);
}
