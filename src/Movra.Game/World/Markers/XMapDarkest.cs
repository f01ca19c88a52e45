namespace Movra.Game;

/// <summary>A lair with its monster, or the rebels' portal.</summary>
public sealed class XMapDarkest : XMapItem
{
    protected override string TapTarget => "monster";

    public override void SetItem(JsonTree data)
    {
        var id = data.GetString("info.id");
        var monster = ConfigManager.GetConfig("kelda_lair", id)?.GetString("lair_monster");
        if (monster is null)
            Log.Warning("kelda_lair cfg is null " + id);
        if (string.IsNullOrEmpty(monster))
        {
            Child<SpriteAnimation>("monster").Pause();
            Child<SpriteAnimation>("monster").Prefix = "";
            ShowTile(MAP_TP.BOSS, 0);
        }
        else
        {
            Animate("monster", StringPool.Get($"{monster}_stand_"));
        }
        Child<Sprite>("monster").Flip = monster is null or "" or "BS13" ? SpriteFlip.None : XMapMonster.GetFlip(pos);
        Child<Label>("name").Text = Markup.Escape(Localization.Get(id));
        ShowLevel();
        Show("lvBg", id != WorldController.RebelLair);
    }

    protected override void OnTap() => UIWorldDungeon.Show(info);
}
