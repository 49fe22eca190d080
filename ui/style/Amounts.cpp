#include "ui/style/Amounts.h"

#include "engine/text/Format.h"

std::string RedUnless(bool isEnough, std::string_view amount) {
    return Format(isEnough ? "{0}" : "<color=#FF0000>{0}</color>", amount);
}

std::string HeldOfNeeded(int64_t held, int64_t needed) {
    return Format("{0}/{1}", RedUnless(held >= needed, std::to_string(held)), needed);
}
