#pragma once
#include <arpa/inet.h>
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

namespace Bramblewick {

// A content server that does as it is told, also what no server should.
class TestServer {
public:
    struct Answer {
        std::string body = {};
        int status = 200;
        long long announced = -2;                   // another length than the body's; -1: none
        std::size_t stopAfter = std::string::npos;  // bytes of the body, then the line is cut
        bool hangs = false;                         // instead of that, nothing more comes
    };
    TestServer() {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        socklen_t size = sizeof address;
        ::bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(listener, 16);
        ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        worker = std::thread([this] { Serve(); });
    }
    ~TestServer() {
        ending = true;
        ::shutdown(listener, SHUT_RDWR);
        worker.join();
        ::close(listener);
    }
    void Set(const std::string& path, Answer answer) {
        std::lock_guard lock(guard);
        answers[path] = std::move(answer);
    }
    void Set(const std::string& path, std::string body) { Set(path, Answer{.body = std::move(body)}); }
    int Asked(const std::string& path) {
        std::lock_guard lock(guard);
        return asked[path];
    }
    std::string url;

private:
    void Serve() {
        std::vector<std::thread> lines;
        while (!ending) {
            int line = ::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC);
            if (line >= 0)
                lines.emplace_back([this, line] { Talk(line); });
        }
        for (auto& line : lines)
            line.join();
    }
    void Talk(int line) {
        std::string request;
        char piece[2048];
        for (ssize_t got; request.find("\r\n\r\n") == request.npos && (got = ::read(line, piece, sizeof piece)) > 0;)
            request.append(piece, std::size_t(got));
        auto from = request.find(' ') + 1;
        Answer answer{.body = "gone", .status = 404};
        if (from > 0) {
            std::lock_guard lock(guard);
            auto path = request.substr(from, request.find(' ', from) - from);
            ++asked[path];
            if (auto found = answers.find(path); found != answers.end())
                answer = found->second;
        }
        auto length = answer.announced == -2 ? (long long)answer.body.size() : answer.announced;
        Send(line,
            "HTTP/1.1 " + std::to_string(answer.status) + " X\r\nConnection: close\r\n" +
                (length >= 0 ? "Content-Length: " + std::to_string(length) + "\r\n" : "") + "\r\n");
        Send(line, answer.body.substr(0, answer.stopAfter));
        while (answer.hangs && !ending && ::recv(line, piece, 1, MSG_PEEK | MSG_DONTWAIT) != 0)
            ::usleep(1000);
        ::close(line);
    }
    static void Send(int line, const std::string& text) {
        for (std::size_t done = 0; done < text.size();) {
            auto sent = ::send(line, text.data() + done, text.size() - done, MSG_NOSIGNAL);
            if (sent <= 0)
                return;
            done += std::size_t(sent);
        }
    }
    int listener;
    std::atomic<bool> ending = false;
    std::mutex guard;
    std::map<std::string, Answer> answers;
    std::map<std::string, int> asked;
    std::thread worker;
};

}
