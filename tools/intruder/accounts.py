"""Attacks the real web server as a thief who tries to take over and delete accounts. Each attack must fail.

  python3 tools/intruder/accounts.py [folder of the build, build/dev]

He names another's identity, repeats what he has overheard, and damages every field. He calls himself what looks like
another's name, looks for a better chest, and makes accounts without end. He shares no code with the game."""

import http.client
import json
import subprocess
import sys
import time
import urllib.error
import urllib.parse

from player import Player

LINKS = ["account/cg/", "account/cfb/", "account/cgc/", "account/caid/"]
DAMAGE = ["", "\0", "'\"; drop", "[]", "x" * 5_000, "\ud83d\ude00".encode("utf-16", "surrogatepass").decode("utf-16")]


class Device(Player):
    def enter(self, path="auth/reg/&type=android", **form):
        reply = self.ask(path, **{"data[did]": self.name, **form})
        self.session = f"&ccid={reply['user_id']}&cckey={reply['key']}"
        self.user = reply["user_id"]
        if reply["regtoken"]:
            self.registration = {"data[reguid]": reply["reguid"], "data[regtoken]": reply["regtoken"]}
        return reply

    def do(self, path, **form):
        try:
            return self.ask(path + self.session, **form)
        except urllib.error.HTTPError as error:
            return {"result": False, "status": error.code}


def proof_of(name):
    """The identity and proof fields of all platforms."""
    fields = ["playerId", "googleToken", "token", "sig", "uid", "idToken"]
    return {f"data[{field}]": name for field in fields}


def attack(web, believes_platforms):
    ann, thief = Device(web, "ann's phone"), Device(web, "the thief's")
    ann.enter()
    thief.enter()
    assert ann.do(LINKS[0], **proof_of("ann"))["result"] == believes_platforms

    # Her platform name alone opens nothing, and neither does the proof of another platform.
    for form in ({"data[playerId]": "ann"}, {"data[playerId]": "ann", "data[googleToken]": ""}):
        assert not thief.do(LINKS[0], **form).get("reg")
        assert thief.enter(**form)["user_id"] == thief.user != ann.user
    if not believes_platforms:
        for link in LINKS:
            assert not thief.do(link, **proof_of("ann")).get("reg"), link
        assert thief.enter(**proof_of("ann"))["user_id"] != ann.user

    # Incomplete and damaged registrations.
    for field in ann.registration:
        for damage in DAMAGE:
            forged = {**ann.registration, field: damage}
            assert thief.enter("auth/au/&type=android", **forged)["user_id"] != ann.user, damage[:20]

    # Her user id with his key, without a key, and with the key of a session that has ended.
    ended = ann.session
    ann.enter("auth/au/&type=android", **ann.registration)
    his_key = thief.session.split("&cckey=")[1]
    for session in (ended, f"&ccid={ann.user}&cckey={his_key}", f"&ccid={ann.user}&cckey=", f"&ccid={ann.user}", ""):
        for path in ("pr/deleteAccount/", "pr/cancelDeleteAccount/", *LINKS):
            reply = thief.ask(path + session, **proof_of("thief"))
            assert not reply["result"] and not reply.get("reg"), (path, session)
    # The form must not replace the user of the session.
    thief.do("pr/deleteAccount/", ccid=ann.user, uid=ann.user, ui=ann.user)
    assert ann.do("pl/i/")["t2d"] == 0, "she is to be deleted"

    for path in LINKS:
        for damage in DAMAGE:
            assert not thief.do(path, **{field: damage for field in proof_of("")}).get("reg"), damage[:20]
    assert ann.do("pl/i/")["info"]["u_id"] == ann.user, "the server has forgotten her"


# Names that look like Player1000 or like no name at all.
LOOKALIKES = ["Player1000\u3164", "\u3164\u1160\uffa0", "Pl\u0430yer1000", "PIayer1000", "PlayerlOOO", "Pla\u034fyer"]
LOOKALIKES += ["e" + "\u0301" * 6]


def pass_for_others(web):
    ann, thief = Device(web, "ann's phone"), Device(web, "the thief's")
    ann.enter()
    thief.enter()
    assert not thief.do("pl/snamef/&name=" + urllib.parse.quote(f"Player{ann.user}\u3164"))["result"]
    for name in LOOKALIKES:
        assert not thief.do("pl/snamef/&name=" + urllib.parse.quote(name))["result"], ascii(name)
    assert thief.do("pl/snamef/&name=Honest")["result"], "no name is good enough"


def peek_into_chests(web):
    """The content of the next chest is sent before it is paid, so it must not change with a new request."""
    cheats = [Device(web, f"cheat {number}") for number in range(8)]
    chests = []
    for cheat in cheats:
        cheat.enter()
        replies = [cheat.do("buy/bch/&cT=2") for _ in range(12)]
        assert all(reply["result"] for reply in replies), "he cannot even ask"
        assert all(reply["items"] == replies[0]["items"] for reply in replies), "he may choose"
        chests.append(str(replies[0]["items"]))
    assert len(set(chests)) > 1, "all chests are alike"


def make_accounts_without_end(port):
    """From an address to which the limit applies."""
    made = 0
    for number in range(120):
        line = http.client.HTTPConnection("127.0.0.1", port, source_address=("127.0.0.9", 0))
        line.request("POST", "/auth/reg/&type=android", f"data%5Bdid%5D=phone{number}")
        made += json.load(line.getresponse())["user_id"] != 0
        line.close()
    assert 10 < made <= 60, f"{made} accounts"


def main():
    build = sys.argv[1] if len(sys.argv) > 1 else "build/dev"
    for port, options in ((18610, ["--trained"]), (18630, ["--trained", "--test-store"])):
        server = subprocess.Popen(
            [f"{build}/backend_server", "--port", str(port), *options], stdin=subprocess.PIPE, stdout=subprocess.DEVNULL
        )
        try:
            web = f"http://127.0.0.1:{port}/"
            for _ in range(100):
                try:
                    Device(web, "first").enter()
                    break
                except urllib.error.URLError:
                    time.sleep(0.2)
            attack(web, believes_platforms="--test-store" in options)
            pass_for_others(web)
            peek_into_chests(web)
            make_accounts_without_end(port)
            assert server.poll() is None, "the server has ended"
            print("ok    ", *options)
        finally:
            server.kill()


main()
