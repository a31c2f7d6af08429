#pragma once
// Counts the bytes that a thread sends and receives in datagrams. Replaces sendmsg and recvmsg in every program that
// includes this file.

#include <sys/socket.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cstdint>

// Including the UDP and IPv4 headers.
inline thread_local int64_t bytesSent = 0, bytesReceived = 0;

inline ssize_t CountDatagram(int64_t& count, ssize_t size) {
  constexpr int kHeaders = 28;
  if (size > 0) count += size + kHeaders;
  return size;
}

extern "C" [[gnu::weak]] ssize_t sendmsg(int socket, const msghdr* message, int flags) {
  return CountDatagram(bytesSent, syscall(SYS_sendmsg, socket, message, flags));
}
extern "C" [[gnu::weak]] ssize_t recvmsg(int socket, msghdr* message, int flags) {
  return CountDatagram(bytesReceived, syscall(SYS_recvmsg, socket, message, flags));
}
