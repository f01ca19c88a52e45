namespace Movra.Game;

/// <summary>Celebrates a child's new rank as a knight. A tap opens the list of knights.</summary>
public class UILoverChildKnight : LoverScreen
{
    public static void Show(string id) => Open("LoverChildKnightUI", "id", id);

    protected override void OnStart()
    {
        base.OnStart();
        xSubObject("anywhere").SetListener(() =>
        {
            CloseUI();
            UILoverChildMarriage.Show();
        });
    }

    protected override void Draw()
    {
        var knight = Lovers.Child(ShownId);
        ShowChild(xWidget<XModelPreviewer>("childModel"), knight);
        SetText("rank", $"{Escaped(knight, "OffspringName")}, {Text(knight.GetString("OffspringType"))}");
        SetText("desc", Text(LoverController.ChildRow(knight).GetString("frist_seal.0.key")));
        PlayAtVoiceVolume("sound_success");
    }
}
