#include "engine/app/devices.hpp"
#include "engine/app/web_page.hpp"

#include <emscripten.h>

// clang-format off
EM_JS(bool, page_has, (const char* object), {
    return Boolean(window[UTF8ToString(object)]);
});

EM_JS(char*, page_address, (bool of_files), {
    const address = of_files ? Module.folder : location.origin;
    const size = lengthBytesUTF8(address) + 1;
    const text = _malloc(size);
    stringToUTF8(address, text, size);
    return text;
});

EM_JS(void, page_call, (const char* path, const char* values, const char* heard_as, bool when_drawn), {
    const names = UTF8ToString(path).split(".");
    const last = names.pop();
    const object = names.reduce((found, name) => found && found[name], window);
    if (!object || !object[last]) return;
    const given = JSON.parse(UTF8ToString(values));
    const what = UTF8ToString(heard_as);
    if (what) given.push((...said) => ccall("page_said", null, ["string", "string"],
                                            [what, JSON.stringify(said.map(String))]));
    const call = () => {
        try {
            object[last](...given);
        } catch (fault) {  // the page's own error: the game goes on
            console.error(fault);
        }
    };
    // The first callback runs just before the frame is drawn, the second after it has been shown.
    if (when_drawn) requestAnimationFrame(() => requestAnimationFrame(call));
    else call();
});
// clang-format on

namespace qf {

namespace {

std::string address(bool of_files) {
    const std::unique_ptr<char, decltype(&std::free)> text(page_address(of_files), std::free);
    return text.get();
}

class PageAround : public WebPage {
    std::string origin() const override { return address(false); }
    std::string folder() const override { return address(true); }
    bool has(const std::string& object) const override { return page_has(object.c_str()); }
    void call_when_drawn(const std::string& function) override {
        page_call(function.c_str(), "[]", "", true);
    }
    void invoke(const Call& call) override {
        page_call(call.function.c_str(), call.values.c_str(), call.heard_as.c_str(), false);
    }
};

}

WebPage& web_page() {
    static PageAround page;
    return page;
}

}

extern "C" EMSCRIPTEN_KEEPALIVE void page_said(const char* what, const char* values) {
    qf::web_page().said.emit(what, qf::from_json<qf::WebPage::Words>(values));
}
