#include "engine/net/web_address.hpp"

namespace qf {

std::optional<WebAddress> WebAddress::read(std::string) {
    return std::nullopt;
}  // the page reads them itself

}
