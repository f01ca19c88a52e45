namespace Movra.Game;

/// <summary>Base class of the screens about prisoners.</summary>
public abstract class PrisonScreen : RealmScreen
{
    /// <summary>
    /// Returns the amount in the input field "amount", or shows a message and returns null if it isn't a number.
    /// </summary>
    protected int? ReadGold()
    {
        if (int.TryParse(xWidget<TextInput>("amount").Text, NumberStyles.None, CultureInfo.InvariantCulture,
            out var gold))
            return gold;
        ShowMessage("prison_no_amount");
        return null;
    }

    /// <summary>
    /// Draws a prison record into the template part "captivity": the other player, the state, the gold and the
    /// remaining time.
    /// </summary>
    protected void DrawCaptivity(SceneObject view, JsonTree jail, StdCallbackFunc ended)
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
        view.RunClock("term", left, () => DelayCall(1, _ => ended()));
    }
}
