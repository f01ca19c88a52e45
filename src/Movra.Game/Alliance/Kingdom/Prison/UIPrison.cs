/*
 * Requests the prisoners anew for each draw and fills the list from the reply, so nothing is kept
 * between draws. A change of jail_num, the callback given to DrawCaptivity and the detail screen's
 * callback all lead back to UpdateUI.
 */
namespace Movra.Game;

/// <summary>Lists the lords whom the player holds prisoner.</summary>
public class UIPrison : PrisonScreen
{
    public static void Show(string build_idu) => Open("PrisonUI", "build_idu", build_idu);

    public override void UpdateUI() => City.PrisonView(WhileOpen(reply =>
    {
        var prisoners = reply.GetSubJsonTreeList("jailList");
        SetText("label_time_des", Text("prison_count", prisoners.Count));
        SetActive("empty", prisoners.Count == 0);
        List("list").Fill(prisoners, (row, prisoner) =>
        {
            DrawCaptivity(row, prisoner, UpdateUI);
            // Passes on the record from this reply; UpdateUI runs once the detail screen has
            // closed with a change.
            row.OnTap("btn", () => UIJailDetailInfo.Show(prisoner, UpdateUI));
            row.OnTap("face", () => UIViewLordInfo.Show(prisoner.GetString("uidk")));
        });
    }));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(UpdateUI, "jail_num");
        OnTap("DetailBtn", static () => ShowRules("prison_rules"));
    }
}
