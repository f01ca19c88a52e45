namespace Movra.Game;

/// <summary>A guest comes back: goes on as the guest, or registers an account.</summary>
public class UIPelmoBindLogin : AccountForm
{
    protected override void OnStart()
    {
        base.OnStart();
        // A killed game may have kept his name with the password of the account before.
        xButton("Login").SetListener(JpxLoginMgr.instance.LoginAsGuest);
        xButton("Register").SetListener(() =>
        {
            if (IsFilled())
                JpxLoginMgr.instance.JpxRequestRegister(Username, Password, "jpx");
        });
    }
}
