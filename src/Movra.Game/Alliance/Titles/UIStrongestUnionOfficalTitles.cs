namespace Movra.Game;

/// <summary>The leader gives a title to one officer, or takes one from its holder.</summary>
[RequiresChild("xlist", typeof(XList))]
[RequiresChild("playerName", typeof(Label))]
public class UIStrongestUnionOfficalTitles : XUnionTitlesUI
{
    private string fuidk = "";

    protected override List<string> Listed => Titles.GetKeys();

    public static void Show(string fuidk, string playerName) =>
        Open("StrongestUnionOfficalTitlesUI", "fuidk", fuidk, "playerName", playerName);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        fuidk = e.ps.GetString("fuidk");
        SetText("playerName", $"{Localization.Get("word_chosen")}: {UnionTexts.Typed(e.ps, "playerName")}");
    }

    protected override void Draw(SceneObject row, string id, JsonTree holder)
    {
        base.Draw(row, id, holder);
        var isHeld = holder.GetString("uidk") != "";
        SetShown(row, "btn_remove", isHeld);
        SetShown(row, "btn_appoint", !isHeld);
        Part<Widget>(row, "btn_appoint").SetGrey(!isHeld && holder.GetInt("e_t") > 0);
        OnClick(row, "btn_appoint", () => Appoint(id));
        OnClick(row, "btn_remove", () => Remove(id, holder.GetString("uidk")));
    }

    private bool IsBound(string id) => Holders.GetInt(id + ".e_t") > Now;

    private void Appoint(string id)
    {
        if (IsBound(id))
            UIMgr.instance.ShowMessageBox(Localization.Get("nominate_tips2"));
        else if (Holders.GetKeys().Find(other => Holders.GetString(other + ".uidk") == fuidk) is { } held)
            Confirm(UnionTexts.Format(IsBound(held) ? "nominate_tips3" : "nominate_tips4", NameOf(held), NameOf(id)), Send);
        else
            Send();

        void Send() => Union.ReqSetGroupTitle(fuidk, id, _ => Finish("mag_nominate_4"));
    }

    private void Remove(string id, string holder)
    {
        if (IsBound(id))
            Confirm(Localization.Get("nominate_tips1"), Send);
        else
            Send();

        void Send() => Union.ReqRemoveGroupTitle(holder, id, _ => Finish("mag_nominate_3"));
    }

    private void Finish(string message)
    {
        Tell(message);
        UIMgr.instance.OnEvent(UIStrongestUnionMember.Screen, "UpdateRequest", new JsonTree());
        CloseUI();
    }
}
