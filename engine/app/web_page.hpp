#pragma once

#include "engine/base/platform.hpp"
#include "engine/base/signal.hpp"
#include "engine/records/json.hpp"

namespace qf {

// The page in whose browser window the program runs. On a desktop there is none: nothing is called there, and
// nothing is heard.
class WebPage {
public:
    using Words = std::vector<std::string>;

    virtual ~WebPage() = default;

    virtual bool is_there() const { return in_browser; }
    virtual std::string origin() const { return ""; }  // "https://host", whose server has the page
    virtual bool has(const std::string& /*object*/) const { return false; }  // its script, that is

    // Calls "object.function" of the page, if it has that.
    template <class... Values>
    void call(const std::string& function, const Values&... values) {
        invoke({function, listed(values...), ""});
    }
    // With one value more: a function. What the page calls that with is heard from `said`, under that name.
    template <class... Values>
    void call_and_listen(const std::string& function, const std::string& heard_as, const Values&... values) {
        invoke({function, listed(values...), heard_as});
    }
    // Once the next picture has been shown.
    virtual void call_when_drawn(const std::string& /*function*/) {}

    // Between two frames.
    Signal<std::string_view, const Words&> said;

protected:
    struct Call {
        std::string function, values;  // a JSON list
        std::string heard_as;          // "": the page is given no function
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
