#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <string>
#include <thread>

namespace qf {

// A local web server that gives every request the same answer.
class WebServer {
public:
    explicit WebServer(std::string answer) : answer_(std::move(answer)) {
        ::listen(socket_, 8);
        socklen_t size = sizeof own_;
        ::getsockname(socket_, reinterpret_cast<sockaddr*>(&own_), &size);
        thread_ = std::thread([this] { serve(); });
    }
    ~WebServer() {
        ::shutdown(socket_, SHUT_RDWR);
        thread_.join();
        ::close(socket_);
    }

    std::string address() const { return "http://127.0.0.1:" + std::to_string(ntohs(own_.sin_port)); }
    int callers() const { return callers_; }  // current connections

private:
    void serve() {
        for (int caller; (caller = ::accept(socket_, nullptr, nullptr)) >= 0; ::close(caller), --callers_) {
            ++callers_;
            std::array<char, 4096> request;
            ::recv(caller, request.data(), request.size(), 0);
            ::send(caller, answer_.data(), answer_.size(), MSG_NOSIGNAL);
            while (::recv(caller, request.data(), request.size(), 0) > 0) {
            }
        }
    }

    const std::string answer_;
    const int socket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in own_{};
    std::atomic<int> callers_ = 0;
    std::thread thread_;
};

}
