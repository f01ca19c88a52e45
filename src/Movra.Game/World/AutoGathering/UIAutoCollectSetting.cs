/*
 * Shows one toggle per key of the ac_soldiers_grade_default rule, ticked where the tier stored in
 * AutoCollectController equals the rule's value. The OK handler turns the ticked rows back into
 * key and tier pairs, using the row names that Draw assigned, and sends them; the screen closes in
 * the reply callback.
 */
namespace Movra.Game;

/// <summary>Lets the player choose the tiers of soldiers that auto gathering may send.</summary>
public class UIAutoCollectSetting : WorldScreen
{
    private static JsonTree Choices => Rules.GetSubJsonTree("ac_soldiers_grade_default") ?? JsonTree.Empty;

    public static void Show() => Open("AutoCollectSettingUI");

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("okBtn", () =>
        {
            var chosen = new JsonTree();
            foreach (var box in List("soldierGradeList").Where(box => box.Object.Need<Toggle>().Value))
                chosen[box.Object.Name] = Choices.GetInt(box.Object.Name);
            // With no row ticked, nothing is sent and the screen stays open.
            if (Check(!chosen.IsEmpty, "msg_type_ac"))
                Player.Need<AutoCollectController>().ReqSetSoldiersGrade(chosen, _ =>
                {
                    ShowMessage("Maincity_1_33");
                    CloseUI();
                });
        });
    }

    protected override void Draw()
    {
        var current = Player.Need<AutoCollectController>().SoldierTiers;
        List("soldierGradeList").Fill(Choices.Keys, (box, key) =>
        {
            box.Name = key;
            box.SetText("Label", $"T{Choices.GetInt(key)}");
            box.Need<Toggle>().Value = current.GetInt(key) == Choices.GetInt(key);
        });
    }
}
