/*
 * Puts TagBreaker after each opening bracket, so that typed tags aren't recognised.
 */
#include "ui/richtext/AsTyped.h"

std::string AsTyped(std::string_view text) {
    std::string typed;
    for (char sign : text) {
        typed += sign;
        if (sign == '[' || sign == '<') typed += TagBreaker;
    }
    return typed;
}
