#pragma once

#include "engine/base/platform.hpp"
#include "engine/base/signal.hpp"
#include "engine/records/json.hpp"

namespace qf {

// The web page that the program runs in. On the desktop there is none: calls do nothing, and no signal is
// sent.
class WebPage {
public:
    using Words = std::vector<std::string>;

    virtual ~WebPage() = default;

    virtual bool is_there() const { return in_browser; }
    virtual std::string origin() const { return ""; }  // "https://host", the server that the page came from
    virtual std::string folder() const { return ""; }  // the address of the files that belong to this version
    virtual bool has(const std::string& /*object*/) const { return false; }  // whether the page defines it

    // Calls the page's function "object.function", if it exists.
    template <class... Values>
    void call(const std::string& function, const Values&... values) {
        invoke({function, listed(values...), ""});
    }
    // The same, with a callback as the last argument. When the page calls it, `said` is emitted with
    // `heard_as` and the callback's arguments.
    template <class... Values>
    void call_and_listen(const std::string& function, const std::string& heard_as, const Values&... values) {
        invoke({function, listed(values...), heard_as});
    }
    // Calls the function after the next frame has been shown.
    virtual void call_when_drawn(const std::string& /*function*/) {}

    // Emitted between two frames.
    Signal<std::string_view, const Words&> said;

protected:
    struct Call {
        std::string function, values;  // a JSON list
        std::string heard_as;          // "": no callback is passed
    };
    virtual void invoke(const Call&) {}

private:
    template <class... Values>
    static std::string listed(const Values&... values) {
        JsonWriter list;
        list.begin_list();
        (write_json(list, values), ...);
        list.end_list();
        return list.take();
    }
};

}
