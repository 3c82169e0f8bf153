# The second stray star flies home, and the owl who has studied it comes along.
scene scenario_bg_falls.png scenario_title_6.png bgm010_scenario_tension_normal.ogg
enter left scenario_chara_penguin.png "シブキ"
say left "滝つぼの まいご星、|見つけたぞ！"
sparkle 160 340
tell "星は しぶきを ふりはらい、|空へ かえっていきました。"
enter-facing right scenario_chara_owl.png "アオイ"
say right "ほう、もう いってしまったか。|まだ しらべている|とちゅうだったのに。"
say left "えっ、ずっと|水の 中に いたのか！？"
say right "わたしは アオイ、深海の博士だ。|のこりの星なら、|峠の ほうに 見えたよ。"
hop left
say left "よし、すぐに いこう！|……で、峠って どっちだ？"
say right "ほう、いい いきおいだ。|では、わたしが あんないしよう。"
curtain
