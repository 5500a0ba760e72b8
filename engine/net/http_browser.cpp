#include "engine/net/http.hpp"

namespace qf::http {

namespace {

struct NobodyAnswers : Request {
    std::optional<Reply> poll() override { return Reply{}; }
};

}

std::unique_ptr<Request> get(const std::string&, double) { return std::make_unique<NobodyAnswers>(); }

}
