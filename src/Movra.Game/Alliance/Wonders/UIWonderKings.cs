namespace Movra.Game;

/// <summary>Lists the kings of a kingdom, the latest first.</summary>
public class UIWonderKings : WorldScreen
{
    public static void Show() =>
        WorldController.GetWonderKingsView(PlayerInfo.k, static reply => UIMgr.instance.ShowUI("WonderKingsUI", reply));

    protected override void Draw() => List("list").Fill(
        Args.GetSubJsonTreeList("list").OrderByDescending(static king => king.GetInt("bound")), static (entry, king) =>
        {
            var (text, words) = king.ContainsKey("keys")
                ? ("EC_King_content_2", "keys")
                : ("EC_King_content_3", "old_keys");
            entry.GetWidget<Picture>("icon").Image = Lord.GetHeadSpriteName(king.GetString("head"));
            entry.SetText("labSession",
                Text("EC_King_content_1", king.GetInt("bound"), Markup.Escape(king.GetString("name"))));
            entry.SetText("labDesc", UnionTexts.Format(text, [.. king.GetStringList(words).Select(Markup.Escape)]));
        });
}
