namespace Movra.Game;

// The lord's profile.
public partial class ZubCityController
{
    public JsonTree? lord => Store.GetSubJsonTree("lord");

    public void ChangeLordName(string name, UIEventCallback? cb) =>
        Rename("LordAction.changeName", "lord.name", name, cb);

    public void ChangeLordNickName(string name, UIEventCallback? cb) =>
        Rename("LordAction.changeNickName", "lord.nickName", name, cb);

    public void SetSex(int sex, UIEventCallback? cb) =>
        Request("LordAction.setSex", JsonTree.Create("sex", sex), reply =>
    {
        Store.SetInt("lord.sex", sex);
        cb?.Invoke(reply);
    });

    /// <summary>Chooses the lord's national flag.</summary>
    /// <param name="takeoff">"1" to remove the flag.</param>
    public void ReqSetPersonCountryCode(string code, string takeoff, UIEventCallback? cb)
    {
        var form = new JsonTree();
        if (code.Length > 0)
            form["code"] = code;
        if (takeoff.Length > 0)
            form["takeoff"] = takeoff;
        Request("UserAction.setCountryCode", form, reply =>
        {
            Store.SetString("lord.country_code", reply.GetString("code"));
            cb?.Invoke(reply);
        });
    }

    /// <summary>Uses stamina items from the bag, or buys items and uses them at once.</summary>
    /// <param name="type">1 to buy the item first.</param>
    public void AddLordStamina(string item_id, int type, int item_num, bool isBuy, UIEventCallback? cb) => Request(
        "LordAction.addLordStamina",
        JsonTree.Create("item_id", item_id, "type", type, "item_num", item_num, "isBuy", isBuy), reply =>
        {
            // Don't remove bought items from the bag, because they are used at once and never enter it.
            if (!isBuy)
                Object.GetZubItemController().RemoveItemData(item_id, item_num);
            AddStaminaData(reply);
            cb?.Invoke(reply);
        });

    /// <summary>Requests another player's profile.</summary>
    public void UserActionView(string fidk, XUIEventCallback? cb) =>
        Request("UserAction.view", JsonTree.Create("fidk", fidk), reply => cb?.Callback(reply));

    /// <summary>Checks whether a nickname is available. If so, the reply's "code" is 0.</summary>
    public void CheckLordName(string name, UIEventCallback? cb) =>
        CheckName(JsonTree.Create("name", name, "type", 1), cb);

    /// <summary>Checks whether a name is available. If so, the reply's "code" is 0.</summary>
    public void CheckPlayerName(string name, UIEventCallback? cb) =>
        CheckName(JsonTree.Create("name", name, "type", 2), cb);

    public void CheckChildName(string name, UIEventCallback? cb) => CheckName(JsonTree.Create("name", name), cb);

    /// <summary>Stores the stamina and its purchases as the server has sent them.</summary>
    public void AddStaminaData(JsonTree reply) => Store.UpdatePropertySet(new JsonTree
    {
        ["stamina"] = reply.GetInt("stamina"),
        ["re_st"] = reply.GetInt("re_st", Store.GetInt("re_st")),
        ["user_info.p_i_l"] = reply.GetInt("p_i_l"),
        ["user_info.p_i_num"] = reply.GetInt("p_i_num"),
    });

    public void AddLordExpData(int exp) =>
        Store.UpdatePropertySet(new JsonTree { ["lord.exp"] = Store.GetInt("lord.exp") + exp });

    /// <summary>Counts the lord's equipment, worn or stored, that requires at least the given level.</summary>
    public int GetLordEquipNumByLv(int lv) => CountEquipment("effect.need_lordlv", lv);

    public int GetLordEquipNumByQuality(int quality) => CountEquipment("quality", quality);

    private static void CheckName(JsonTree form, UIEventCallback? cb) =>
        Server.Request("LordAction.checkName", form, (_, _, _, reply) => cb?.Invoke(reply), showLoading: false);

    private int CountEquipment(string column, int min) => ((string[])["lord.equip_on", "lord.equip_bag"])
        .SelectMany(list => (Store.GetSubJsonTree(list) ?? JsonTree.Empty).Values.OfType<JsonTree>())
        .Count(piece => ConfigManager.GetConfig("item", piece.GetString("id"))?.GetInt(column) >= min);

    private void Rename(string action, string path, string name, UIEventCallback? cb) =>
        Request(action, JsonTree.Create("name", name), reply =>
        {
            Store.SetString(path, name);
            cb?.Invoke(reply);
        });
}
