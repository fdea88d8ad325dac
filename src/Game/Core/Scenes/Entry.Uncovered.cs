/*
 * Loads the tables and bundles, signs in and logs in by direct calls, with a dialog only to ask
 * for a retry. LoadUncovered, SignInUncovered and LoginUncovered call next on success alone.
 * LoginUncovered takes the user that SignInUncovered makes sure of, and sends empty strings if
 * there is none. A failed table load runs again by itself, while a failed sign-in or request
 * restarts the program.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Network;

namespace OVMod.Scene;

/// <summary>The same road where a screen of it cannot be opened: a missing screen must not keep the player out.</summary>
public sealed partial class Entry
{
    private static void LoadUncovered(Sequencer.NextTriggerCallback next) => TableManager.Instance!.Initialize(
        DataTableDef.s_tables,
        null,
        () => AssetManager.Instance!.LoadDefaultBundles(null, () => next()),
        _ => App.AskRetry("asset_failed_string", () => LoadUncovered(next)));

    private static void SignInUncovered(Sequencer.NextTriggerCallback next)
    {
        var identity = FirebaseManager.Instance!;
        if (identity.SingnInUser is not null)
            next();
        else
            identity.SingnInAnonymouslyAsync((isSuccess, _) =>
            {
                if (isSuccess)
                    next();
                else
                    App.AskRetry("ERROR_OCCURRED", App.Restart);
            });
    }

    private static void LoginUncovered(Sequencer.NextTriggerCallback next)
    {
        var server = HttpNetworkManager.Instance!;
        var user = FirebaseManager.Instance!.SingnInUser;
        Ask(server.ReqSearchSessionServer, () =>
            Ask(done => server.ReqLogin(user?.UserId ?? "", user?.ProviderId ?? "", user?.Email ?? "", null, done), () =>
                Ask(server.ReqSearchServer, () => next())));

        // Sends a request and goes on with then only if it succeeds. A request that returns false
        // counts as an error answer, so both kinds of failure end in OnAnswer.
        static void Ask(Func<ReceiveCallback, bool> request, Action then)
        {
            if (!request(OnAnswer))
                OnAnswer(SRecv.Create(HttpNetworkManager.ERROR));

            void OnAnswer(IRecv result)
            {
                if (result.isSuccess)
                    then();
                else
                    App.AskRetry("ERROR_OCCURRED", App.Restart);
            }
        }
    }
}
