#pragma once
// Puts texts or numbers together with something between them; Split (engine/text/Parse.h) takes them apart.
//
//   Join(uids, ",")                          "a,b,c"
//   Join(heroes, "|", &HeroCardInfo::UUID)   with what makes a text or a number of each
//
// Nothing is put after empty texts at the beginning.

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

template <class List, class Piece = std::identity>
std::string Join(const List& list, std::string_view between, Piece pieceOf = {}) {
    std::string joined;
    for (const auto& each : list) {
        if (!joined.empty()) joined += between;
        const auto& piece = std::invoke(pieceOf, each);
        if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(piece)>>)
            joined += std::to_string(piece);
        else
            joined += piece;
    }
    return joined;
}
