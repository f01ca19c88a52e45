namespace Movra.Game;

/// <summary>Shows when the next contest for each wonder begins.</summary>
public class UIWonderOpenTime : WorldScreen
{
    /// <param name="list">Each entry contains a "time" and a "type". The type is the wonder's id if <see
    /// cref="GlobalManager.IS_NEW_MAP"/> is true, otherwise the kind of wonder.</param>
    public static void Show(List<JsonTree> list) => Open("WonderOpenTimeUI", "timeList", list);

    protected override void Draw() => List("list").Fill(Args.GetSubJsonTreeList("timeList"), (entry, opening) =>
    {
        var type = opening.GetString("type");
        var left = opening.GetInt("time") - Now;
        var isNew = GlobalManager.IS_NEW_MAP;
        entry.GetWidget<Sprite>("icon")
            .SetSpriteName(isNew ? Wonders.Row(type).GetString("pic_key") : "wonder_icon_" + type);
        entry.SetText("name",
            isNew ? Wonders.GetNameAndPosition(type) : Text((left < 1 ? "wonderBattle_" : "wonderCountdown_") + type));
        entry.SetActive("contest", left < 1 && isNew);
        entry.SetActive("time", left >= 1);
        entry.GetWidget<XCountdown>("time").StartCountdown(Math.Max(0, left), left > 0 ? Draw : null);
    });
}
