namespace Movra.Game;

/// <summary>Base of the screens that show a captivity.</summary>
public abstract class PrisonScreen : RealmScreen
{
    /// <summary>The gold in the field "amount"; null, with a word about it, when that is no amount.</summary>
    protected int? TypedGold()
    {
        if (int.TryParse(xWidget<TextInput>("amount").Text, NumberStyles.None, CultureInfo.InvariantCulture,
            out var gold))
            return gold;
        ShowMessage("prison_no_amount");
        return null;
    }

    /// <summary>Draws a record into a kit part "captivity": the other lord, the stage and its time.</summary>
    protected void DrawCaptivity(SceneObject view, JsonTree jail, StdCallbackFunc over)
    {
        ZubCityController.UpdateJailState(jail.GetInt("status"), out var bar, out var state);
        var (left, term) = (jail.GetInt("eTime") - Now, jail.GetInt("eTime") - jail.GetInt("sTime"));
        var (ransom, reward) = (jail.GetInt("ransom"), jail.GetInt("reward"));
        DrawFace(view, jail);
        view.SetText("name", UnionTexts.Escaped(jail, "name"));
        view.SetText("state", state == "" ? "" : Text(state));
        view.SetText("gold", ransom > 0 ? Text("prison_gold", $"{ransom:N0}", $"{reward:N0}")
            : reward > 0 ? Text("prison_offered", $"{reward:N0}") : Text("prison_no_gold"));
        view.SetSpriteOrHide("Foreground", bar);
        view.GetWidget<ProgressBar>("bar").Value = Math.Clamp((float)left / Math.Max(1, term), 0, 1);
        view.RunClock("term", left, () => DelayCall(1, _ => over()));
    }
}
