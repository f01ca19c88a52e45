namespace Movra.Game;

/// <summary>When each wonder can next be fought for.</summary>
public class UIWonderOpenTime : WorldScreen
{
    /// <param name="list">"time", and as "type" a wonder's id, on the old map its kind.</param>
    public static void Show(List<JsonTree> list) => Open("WonderOpenTimeUI", "timeList", list);

    protected override void Draw() => List("list").Fill(Args.GetSubJsonTreeList("timeList"), (entry, opening) =>
    {
        var type = opening.GetString("type");
        var left = opening.GetInt("time") - Now;
        var isNew = GlobalManager.IS_NEW_MAP;
        entry.GetWidget<Sprite>("icon")
            .SetSpriteName(isNew ? Wonders.Row(type).GetString("pic_key") : "wonder_icon_" + type);
        entry.SetText("name",
            isNew ? Wonders.NameAndPlaceOf(type) : Text((left < 1 ? "wonderBattle_" : "wonderCountdown_") + type));
        entry.SetActive("contest", left < 1 && isNew);
        entry.SetActive("time", left >= 1);
        entry.GetWidget<XCountdown>("time").StartCountdown(Math.Max(0, left), left > 0 ? Draw : null);
    });
}
