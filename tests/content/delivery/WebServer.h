// A real nginx on a free loopback port, serving a temporary folder of its own. It needs no privileges, and any number
// can run at once.
#pragma once

#include <arpa/inet.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "platform/platform.h"
#include "platform/services/Files.h"

// A loopback port that is reserved while this object lives. It refuses connections until a server listens on it.
class LoopbackPort {
 public:
  LoopbackPort() {
    const int shared = 1;  // with a server that binds this very port; the system hands it to nobody else
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &shared, sizeof shared);
    socklen_t size = sizeof name_;
    if (bind(socket_, name(), size) != 0 || getsockname(socket_, name(), &size) != 0) throw Error("No port is free");
  }
  LoopbackPort(const LoopbackPort&) = delete;
  ~LoopbackPort() { close(socket_); }

  std::string host() const { return "127.0.0.1:" + text(ntohs(name_.sin_port)); }
  std::string address() const { return "http://" + host() + "/"; }
  bool answers() {
    const int client = newSocket();
    const bool connected = connect(client, name(), sizeof name_) == 0;
    close(client);
    return connected;
  }

 private:
  static int newSocket() { return socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0); }
  sockaddr* name() { return reinterpret_cast<sockaddr*>(&name_); }

  int socket_ = newSocket();
  sockaddr_in name_{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
};

class WebServer {
 public:
  // `directives` go into nginx's server block.
  explicit WebServer(const std::string& directives = "") {
    if (access(program, X_OK) != 0) throw Error("nginx is not installed; ./test installs it");
    char name[] = "/tmp/nginxXXXXXX";
    folder = mkdtemp(name);
    makeFolder(root());
    std::ofstream(folder + "/nginx.conf") << configuration(directives);
    run();
    while (!port_.answers()) {
      if (waitpid(process_, nullptr, WNOHANG) != 0) throw Error("nginx has ended: see " + folder + "/error.log");
      usleep(2000);
    }
  }
  ~WebServer() {
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
    std::filesystem::remove_all(folder);
  }

  std::string folder;
  std::string root() const { return folder + "/mirror/"; }
  std::string address() const { return port_.address(); }
  void put(const std::string& path, const std::string& bytes) const {
    makeFolder(std::filesystem::path(root() + path).parent_path());
    std::ofstream(root() + path, std::ios::binary) << bytes;
  }

 private:
  static constexpr const char* program = "/usr/sbin/nginx";

  // Without a master process nginx keeps the user who started it, also root.
  std::string configuration(const std::string& directives) const {
    std::string text = "daemon off; master_process off; pid nginx.pid; events {}\nhttp { access_log off;\n";
    for (const std::string kind : {"client_body", "proxy", "fastcgi", "uwsgi", "scgi"})
      text += kind + "_temp_path " + kind + ";\n";
    return text + "server { listen " + port_.host() + "; root " + root() + ";\n" + directives + " } }\n";
  }

  void run() {
    process_ = fork();
    if (process_ < 0) throw Error("nginx cannot be started");
    if (process_ > 0) return;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    execl(program, program, "-p", folder.c_str(), "-c", "nginx.conf", "-e", "error.log", nullptr);
    _exit(1);
  }

  LoopbackPort port_;
  pid_t process_ = 0;
};

// Like runUntil, for what depends on a server: the limit is in seconds of the wall clock.
template <class Condition>
bool waitUntil(Condition condition, double seconds = 20) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (!condition() && std::chrono::steady_clock::now() < end) {
    runFrame();
    usleep(1000);
  }
  return static_cast<bool>(condition());
}
