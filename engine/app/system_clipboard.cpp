#include "engine/app/system_clipboard.hpp"

#include <SDL.h>

namespace qf {

clipboard::System system_clipboard() {
    auto text = [] {
        char* held = SDL_GetClipboardText();
        std::string text = held ? held : "";
        SDL_free(held);
        return text;
    };
    return {text, [](const std::string& copied) { SDL_SetClipboardText(copied.c_str()); }};
}

}
