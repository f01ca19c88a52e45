namespace Movra.Game;

/// <summary>Base class of the screens that list lords, such as friends or blocked players.</summary>
public abstract class FriendScreen : SocialScreen
{
    /// <summary>
    /// Fills the template "friendrow" with a lord's portrait, name, power and kills. A tap opens the lord's profile.
    /// </summary>
    protected void DrawLord(SceneObject row, JsonTree lord)
    {
        DrawPortrait(row, lord);
        row.SetText("name", UnionTexts.Escaped(lord, "name"));
        row.SetText("sword", UnionTexts.FormatAmount(lord, lord.GetKeys().Contains("sword") ? "sword" : "lord_sword"));
        row.SetText("kill_num", UnionTexts.FormatAmount(lord, "kill_num"));
        row.SetListener(Visit);
        row.Need("face").SetListener(Visit);

        void Visit() => UIViewLordInfo.Show(lord.GetString("uidk", lord.GetString("uid")));
    }
}
