#pragma once

enum class EnumScoreType : int;

namespace Mail {

// A good moment to ask the player what he thinks of the game; the settings decide whether it is done.
void OfferToRate(EnumScoreType moment);

}  // namespace Mail
