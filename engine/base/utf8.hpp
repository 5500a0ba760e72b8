#pragma once

#include <string>
#include <string_view>

// Text that players type, measured in characters rather than bytes.
namespace qf::utf8 {

std::size_t length(std::string_view text);
std::string_view first(std::string_view text, std::size_t characters);
std::string_view trimmed(std::string_view text);  // without spaces and control characters at either end
std::string lower(std::string_view text);         // accents included
std::string upper(std::string_view text);
std::string sort_key(std::string_view text);   // for sorting: "wolf 2" comes before "Wolf 10"
std::string valid(std::string_view text);      // invalid bytes become U+FFFD
std::string printable(std::string_view text);  // also replaces control characters: terminals obey them

// Removes the first character and returns it. Invalid bytes return U+FFFD, one at a time.
char32_t next(std::string_view& text);
void append(std::string& text, char32_t character);

}
