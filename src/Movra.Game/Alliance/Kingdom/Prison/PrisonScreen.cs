namespace Movra.Game;

/// <summary>Base class of the screens about prisoners.</summary>
public abstract class PrisonScreen : RealmScreen
{
    /// <summary>
    /// Returns the amount in the input field "amount", or shows a message and returns null if it isn't a number.
    /// </summary>
    protected int? ReadGoldAmount()
    {
        if (int.TryParse(xWidget<TextInput>("amount").Text, NumberStyles.None, CultureInfo.InvariantCulture,
            out var gold))
            return gold;
        ShowMessage("prison_no_amount");
        return null;
    }

    /// <summary>
    /// Draws a prison record into the template part "captivity": the prisoner or captor, the state, the gold and the
    /// remaining time.
    /// </summary>
    protected void DrawCaptivity(SceneObject view, JsonTree record, StdCallbackFunc ended)
    {
        ZubCityController.UpdateJailState(record.GetInt("status"), out var bar, out var state);
        var (secondsLeft, duration) = (record.GetInt("eTime") - Now, record.GetInt("eTime") - record.GetInt("sTime"));
        var (ransom, reward) = (record.GetInt("ransom"), record.GetInt("reward"));
        DrawPortrait(view, record);
        view.SetText("name", UnionTexts.Escaped(record, "name"));
        view.SetText("state", state == "" ? "" : Text(state));
        view.SetText("gold", ransom > 0 ? Text("prison_gold", $"{ransom:N0}", $"{reward:N0}")
            : reward > 0 ? Text("prison_offered", $"{reward:N0}") : Text("prison_no_gold"));
        view.SetSpriteOrHide("Foreground", bar);
        view.GetWidget<ProgressBar>("bar").Value = Math.Clamp((float)secondsLeft / Math.Max(1, duration), 0, 1);
        view.StartCountdown("term", secondsLeft, () => DelayCall(1, _ => ended()));
    }
}
