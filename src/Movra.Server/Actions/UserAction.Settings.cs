using System.Text.Json.Nodes;

namespace Movra.Server;

// The player's country flag, notification settings and block list.
internal sealed partial class UserAction
{
    private const int MaxBlocked = 100;
    private const int MaxNoticeId = 100;

    private JsonArray Blocked => (Player.Data["BlackList"] ??= new JsonArray()).AsArray();

    public void changeCountryCode() => setCountryCode();

    public void gameNoticeSetting() =>
        Player.Data.Set($"notice_setting.{Form.Int("id", 0, MaxNoticeId)}", Form.Int("setting", 0, 1));

    public void blackAdd()
    {
        var uid = Form.Id("uid");
        if (Tx.Lords.Find(Player.IdOf(uid)) is not { } lord || lord.Id == Player.Id || Blocked.Count >= MaxBlocked)
            throw RefusalException.Impossible();
        Reply.Merge(new JsonObject
        {
            ["uid"] = uid, ["uidk"] = lord.Uidk, ["name"] = lord.Name, ["head"] = lord.Looks.Text("head"),
            ["sword"] = lord.Power, ["kill_num"] = lord.Kills,
        });
        Friends.EndFriendship(Player, lord);
        Player.PushProperty("friendList", Friends.View(Player));
        if (Blocked.All(entry => entry.Text("uid") != uid))
            Blocked.Add(Reply.DeepClone());
    }

    public void blackDel()
    {
        var entry = Blocked.FirstOrDefault(entry => entry.Text("uid") == Form.Id("uid"))
            ?? throw RefusalException.Impossible();
        Blocked.Remove(entry);
        Reply["name"] = entry.Text("name");
    }
}
