namespace Movra.Game;

// Requests for the lord's profile, appearance, notification settings and block list.
public partial class MainActorController
{
    /// <summary>The players whom this player has blocked, as a new list.</summary>
    public List<JsonTree> BlackList => Store.GetSubJsonTree("BlackList") is { } byKey
        ? [.. byKey.Values.OfType<JsonTree>()]
        : [.. Store.GetSubJsonTreeList("BlackList")];

    /// <summary>Requests the lord's portraits and portrait frames, both owned and for sale.</summary>
    public static void LordHeadViwe(UIEventCallback? cb) => Request("LordAction.avatarView", null, cb);

    /// <summary>Reloads the lord's data from the server.</summary>
    public void ViewLordInfo(UIEventCallback? cb) => Request("LordAction.lordView", null, reply =>
    {
        if (reply is { IsEmpty: false })
            Store.UpdatePropertySet(new JsonTree { ["lord"] = reply });
        cb?.Invoke(reply);
    });

    /// <summary>Buys pieces of a costume and puts them on.</summary>
    public void BuyFashion(List<string> ids, StdCallbackFunc? cb) =>
        Request("LordAction.batchBuyLordFashion", FashionForm(ids), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["lord.dress"] = reply.GetSubJsonTree("dress"),
                ["lord.sword"] = reply.GetInt("sword") });
            SetFashion(ids, cb);
        });

    public void SetFashion(List<string> ids, StdCallbackFunc? cb) =>
        Request("LordAction.setLordFashion", FashionForm(ids), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { ["lord.dressOn"] = reply.GetSubJsonTree("dressOn") });
            cb?.Invoke();
        });

    public void ChangeAvatar(string id, UIEventCallback? cb) =>
        Request("LordAction.changeAvatar", JsonTree.Create("avatar_id", id), reply =>
        {
            SetLordAvatar(id);
            cb?.Invoke(reply);
        });

    public void BuyLordHead(int avatar, UIEventCallback? cb) =>
        Request("LordAction.buyAvatar", JsonTree.Create("avatar_id", avatar), cb);

    public void ChangeCountryCode(string code, UIEventCallback? cb) =>
        Request("UserAction.changeCountryCode", JsonTree.Create("code", code), reply =>
        {
            Store.SetString("lord.country_code", code);
            cb?.Invoke(reply);
        });

    public void reqNoticeSetting(int id, int setting, UIEventCallback? cb) =>
        Request("UserAction.gameNoticeSetting", JsonTree.Create("id", id, "setting", setting), reply =>
        {
            Store.UpdatePropertySet(new JsonTree { [$"notice_setting.{id}"] = setting });
            cb?.Invoke(reply);
        });

    public bool IsUidInBlackList(string uid) => BlackList.Any(entry => entry.GetString("uid") == uid);

    /// <param name="message_box">Whether to ask the player for confirmation first.</param>
    public void AddBlackMem(string uid, StdCallbackFunc? cb, bool message_box)
    {
        if (message_box)
            UIMgr.instance.ShowOKCancelMessageBox(Localization.Get("block_confirm"), () => _AddBlackMem(uid, cb), null);
        else
            _AddBlackMem(uid, cb);
    }

    public void _AddBlackMem(string uid, StdCallbackFunc? cb) =>
        Request("UserAction.blackAdd", JsonTree.Create("uid", uid), reply =>
        {
            ShowPlayerMessage("Maincity_269", reply);
            if (IsUidInBlackList(uid))
                Log.Info("warning AddBlackMem already exist " + uid);
            else
                Store.SetSubJsonTreeList("BlackList", [.. BlackList, reply]);
            Object.GetComponent<FriendController>()?.RemoveFriend(uid);
            cb?.Invoke();
        });

    public void DelBlackList(string uid, StdCallbackFunc? cb, bool show_message) =>
        Request("UserAction.blackDel", JsonTree.Create("uid", uid), reply =>
        {
            if (show_message)
                ShowPlayerMessage("Maincity_268", reply);
            if (IsUidInBlackList(uid))
                Store.SetSubJsonTreeList("BlackList", [.. BlackList.Where(entry => entry.GetString("uid") != uid)]);
            else
                Log.Info("warning DelBlackList don't have " + uid);
            cb?.Invoke();
        });

    private static void ShowPlayerMessage(string key, JsonTree player) =>
        UIMgr.instance.ShowMessage(Localization.Format(key, Markup.Escape(player.GetString("name"))));

    private static JsonTree FashionForm(List<string> ids) =>
        JsonTree.Create("fashion_json", $"[{string.Join(',', ids)}]");
}
