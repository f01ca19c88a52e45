/*
 * Show requests the score of one type and opens the screen with the reply in Args as "view"; for
 * "union" it first checks that the player has an alliance. Polling asks for the same type again,
 * and the new view must be in Args before UpdateUI runs, because score and period are read from
 * there. The stages come from the local reward table.
 */
namespace Movra.Game;

/// <summary>
/// Shows the score of the player or his alliance in the war between kingdoms, and the rewards for each stage.
/// </summary>
public class UICrossWarRewardInfo : RealmScreen
{
    /// <param name="type">"personal" or "union".</param>
    public static void Show(string type)
    {
        if (type == "union" && PlayerInfo.gid == "")
            ShowMessage("guild_NeedAlliance");
        else
            CrossWarController.RequestCrossWarScore(type,
                view => Open("CrossWarRewardInfoUI", "type", type, "view", view));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Poll(() => CrossWarController.RequestCrossWarScore(Args.GetString("type"), WhileOpen(view =>
        {
            Args["view"] = view;
            UpdateUI();
        })));
    }

    public override void UpdateUI()
    {
        var (type, score) = (Args.GetString("type"), Args.GetInt("view.score"));
        SetText("title", Text(type == "union" ? "word_CROSS_UNION" : "word_CROSS_PERSONAL"));
        SetText("headline", Text("word_integral") + $"{score:N0}");
        ShowPeriod(Args.GetInt("view.s_time"), Args.GetInt("view.e_time"));
        List("list").Fill(Table("cross_war_reward", type).SubTrees(), (row, stage) =>
        {
            row.ShowGoal(Text("personal_activity_10") + stage.Key, stage.Row.Goods("reward"), score,
                stage.Row.GetInt("target"));
            // Reaching the target exactly is enough: with a target of 1,000, a score of 1,000
            // shows the hook and 999 doesn't.
            row.SetActive("Hook", score >= stage.Row.GetInt("target"));
        });
    }
}
