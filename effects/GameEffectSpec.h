#pragma once
// How a game effect's value is written, in which colour, and under which keys its texts stand.
//
// The views don't agree on which effects are percentages, and players know their figures so. Planes' equipment asks
// IsGameEffectPercent, while talents, heroes and the tower defence use the list below. New views use GetStringValue of
// the effect's row in Game_EffectConfig.

#include <string>

struct Color;
enum class GameEffect : int32_t;

namespace GameEffectSpec {

bool IsAbsGameEffect(GameEffect effect);    // a number
bool IsTimeGameEffect(GameEffect effect);   // seconds
bool IsTime2GameEffect(GameEffect effect);  // a whole number in a text of its own
bool IsWorkGameEffect(GameEffect effect);   // one without a number: it works or it doesn't
// All others are percentages: 12.5 is "12.5%".
std::string EffectValueFormat(GameEffect effect, float value);
Color QualityColor(int32_t quality);  // from 1 to 5; white for others

// Its name, and the short one if it has one; empty for an effect that no table describes.
std::string EffectName(GameEffect effect);
std::string ShortEffectName(GameEffect effect);

// Keys of texts; empty for an effect that no table describes.
std::string GetNameLangKeyByEffect(GameEffect effect);
std::string GetNameWithValueByEffect(GameEffect effect);
std::string GetDescLangKeyByEffect(GameEffect effect);

}  // namespace GameEffectSpec
