// A web server on this machine for the length of a test. Each path answers with what the test gives it.
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <map>
#include <string>
#include <thread>
#include <vector>

class TestServer {
 public:
  // What is sent, piece by piece with a pause before each; then the connection is closed, or kept until the end.
  struct Answer {
    std::vector<std::string> pieces;
    int pauseMs = 0;
    bool staysOpen = false;
  };

  explicit TestServer(std::map<std::string, Answer> answers)
      : TestServer(
            [answers](const std::string& path) { return answers.contains(path) ? answers.at(path) : Answer(); }) {}
  // Called on a thread of the server.
  explicit TestServer(std::function<Answer(const std::string& path)> answerTo) : answerTo_(std::move(answerTo)) {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    listen(listener_, 16);
    root = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    accepting_ = std::thread([this] { accept(); });
  }

  ~TestServer() {
    ending_ = true;
    accepting_.join();
    for (std::thread& one : serving_) one.join();
    close(listener_);
  }

  std::string root;
  std::atomic<int> lostClients = 0;  // that went away before their answer was complete

 private:
  void accept() {
    while (!ending_) {
      pollfd waiting{listener_, POLLIN, 0};
      if (poll(&waiting, 1, 10) <= 0) continue;
      int client = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
      serving_.emplace_back([this, client] { serve(client); });
    }
  }

  void serve(int client) {
    std::string request;
    char letter;
    while (!request.ends_with("\r\n\r\n") && recv(client, &letter, 1, 0) == 1) request += letter;
    std::size_t from = request.find(' ') + 1;
    const Answer answer = answerTo_(request.substr(from, request.find(' ', from) - from));
    bool lost = false;
    for (const std::string& piece : answer.pieces) {
      usleep(static_cast<useconds_t>(answer.pauseMs * 1000));
      lost = lost || send(client, piece.data(), piece.size(), MSG_NOSIGNAL) < 0;
    }
    while (answer.staysOpen && !ending_ && !lost) {
      pollfd gone{client, POLLIN, 0};
      lost = poll(&gone, 1, 10) > 0;
    }
    lostClients += lost;
    close(client);
  }

  int listener_;
  std::function<Answer(const std::string& path)> answerTo_;
  std::atomic<bool> ending_ = false;
  std::vector<std::thread> serving_;
  std::thread accepting_;
};
