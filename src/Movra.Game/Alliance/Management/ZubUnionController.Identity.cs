namespace Movra.Game;

// The alliance's names, notices, crest, flag, language and home kingdom.
public partial class ZubUnionController
{
    public void CheckName(string name, UIEventCallback? cb) =>
        Request("GroupAction.checkName", JsonTree.Create("name", name, "type", 2), cb, showLoading: false);

    public void CheckShortName(string name, UIEventCallback? cb) =>
        Request("GroupAction.checkName", JsonTree.Create("name", name, "type", 1), cb, showLoading: false);

    /// <param name="type">"1" for the tag, "2" for the name.</param>
    public void ChangeUnionName(string type, string name, UIEventCallback? cb) =>
        Request("GroupAction.changeName", JsonTree.Create("type", type, "name", name), cb);

    /// <param name="type">"inner" for the members' notice, "outer" for the public one.</param>
    public void SetMessage(string msg, string type, UIEventCallback? cb) =>
        Request("GroupAction.setMessage", JsonTree.Create("msg", Markup.Strip(msg), "type", type), cb);

    public void SetGroupImg(string id, UIEventCallback? cb) => Request(
        "GroupAction.setGroupImg", JsonTree.Create("id", id), cb,
        static _ => UIMgr.instance.OnEvent("StrongestUnionUI", "UpdataMessageInfo", new JsonTree()));

    public void ViewGroupImg(UIEventCallback? cb) => Request("GroupAction.viewGroupImg", [], cb);

    public void ReqSetCoountryCode(string code, string takeoff, UIEventCallback? cb)
    {
        var form = new JsonTree();
        if (code != "")
            form["code"] = code;
        if (takeoff != "")
            form["takeoff"] = takeoff;
        Request("GroupAction.setCountryCode", form, cb,
            reply => Store.SetString("group.country_code", reply.GetString("code")));
    }

    public void SetGroupLang(string lang, StdCallbackFunc? cb) =>
        Request("GroupAction.setGroupLang", JsonTree.Create("lang", lang), _ => cb?.Invoke(),
            _ => Store.SetString("group.lang", lang));

    /// <summary>Makes the leader's kingdom the home kingdom of the alliance.</summary>
    public void ChangeUnionNation(StdCallbackFunc? cb) => Request("GroupAction.changeKid", [], _ => cb?.Invoke());

    public void UpgradeGod(UIEventCallback? cb) => Request("GroupAction.lvUpGodness", [], cb);
}
