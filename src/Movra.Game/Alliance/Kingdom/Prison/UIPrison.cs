namespace Movra.Game;

/// <summary>The lords whom the player holds.</summary>
[RequiresChild("list", typeof(XList))]
public class UIPrison : PrisonScreen
{
    public static void Show(string build_idu) => Open("PrisonUI", "build_idu", build_idu);

    public override void UpdateUI() => City.PrisonView(WhileShown(reply =>
    {
        var prisoners = reply.GetSubJsonTreeList("jailList");
        Object.Put("label_time_des", Text("prison_count", prisoners.Count));
        Object.Reveal("empty", prisoners.Count == 0);
        Object.List("list").Fill(prisoners, (row, prisoner) =>
        {
            DrawCaptivity(row, prisoner, UpdateUI);
            row.OnClick("btn", () => UIJailDetailInfo.Show(prisoner, UpdateUI));
            row.OnClick("face", () => UIViewLordInfo.Show(prisoner.GetString("uidk")));
        });
    }).Callback);

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener("jail_num", this, _ =>
        {
            if (IsActive() && Store.GetInt("jail_num") != Object.List("list").count)
                UpdateUI();
        });
        Object.OnClick("DetailBtn", static () => ShowRules("prison_rules"));
    }
}
